#pragma once

#include "engine/world/GameObject.h"

class Image;
class QivText;
class Sprite;
enum class EnemyTheme;

// Shows what is still to be freed or collected in a level, by colour. A level has two: a banner at its start, and the
// panel above the board.
class SpecialFruitsUiShow : public Component {
 public:
  static void Describe(Members<SpecialFruitsUiShow>& members);

  // The pictures and counters of one kind of goal; the first are those of colour 1.
  struct Goals {
    static void Describe(Members<Goals>& members);
    Ref<GameObject> Bg;
    List<Ref<GameObject>> Images;
    List<Ref<QivText>> Count;
  };

  Ref<Sprite> CollectJamsHost, FeedBakerHost;
  Goals fruits, rescue, rotten, jam, burger, frooty, pets;
  Ref<GameObject> minion1Skeleton, minion2Skeleton, minion3GiantSkeleton, miniBossSkeleton, bossSkeleton;
  Ref<Image> HostIcon;
  Ref<QivText> HostMessage;
  Ref<GameObject> hamsterBg, hamsterTutorial, chariotBee, leadTheBird;
  Ref<QivText> hamsterCount, beeCount;

  void Reset();
  void ShowFruitsUI() { fruits.Bg->SetActive(true); }
  void ShowRescueBirdUI() { rescue.Bg->SetActive(true); }
  void ShowRottenFruitsUI() { rotten.Bg->SetActive(true); }
  void ShowCollectJamUI() { jam.Bg->SetActive(true); }
  void ShowBurgerUI() { burger.Bg->SetActive(true); }
  void ShowFrootyUI() { frooty.Bg->SetActive(true); }
  void ShowPetsUI() { pets.Bg->SetActive(true); }
  void ShowHamsterUI() { hamsterBg->SetActive(true); }
  void ShowHamster() { hamsterTutorial->SetActive(true); }

  void SetFruitColor();
  void setFruitColorCount(int colorId);
  void SetBurgerItems() { Fill(burger); }
  void SetHamsterCount();
  void SetLeadTheBirdCount() { leadTheBird->SetActive(true); }
  void SetBeeCount();
  // And play goes on.
  void Close();

  // Nothing in the game calls these yet.
  void SetFrootyItems() { Fill(frooty); }
  void SetRescuablePetItems() { Fill(pets); }

 private:
  static void Fill(const Goals& goals);
  void ShowHost();
  void ShowEnemy(EnemyTheme enemy);
  const Goals& GoalsOfLevel() const;
};
