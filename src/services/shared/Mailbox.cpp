/*
 * Appends each message to a text file: its To and Subject lines, a blank line, then the text.
 */
#include "services/shared/Mailbox.h"

#include <fstream>

#include "engine/storage/Files.h"
#include "services/shared/SharedFile.h"

std::string Mailbox::Path() { return SharedFile::Folder() + "/mail.txt"; }

void Mailbox::Deliver(const std::string& to, const std::string& subject, const std::string& text) {
  Files::MakeFolder(SharedFile::Folder());
  std::ofstream file(Path(), std::ios::app | std::ios::binary);
  // The flush makes a failed write show in the check below, as a failed opening does.
  file << "To: " + to + "\nSubject: " + subject + "\n\n" + text + "\n\n" << std::flush;
  if (!file) throw std::runtime_error(Path() + " cannot be written");
}
