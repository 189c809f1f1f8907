using Vantor.App;

namespace Vantor.Tutorial;

public sealed class CollectionTutorialScripts : TutorialScript
{
    const float KeepersPlace = 224, AboveTabs = 9;

    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new OptionalTutorial(TutorialStageType.Collections, CharacterType.DOZAVEVI, "collections")
        {
            OpenPlace = static () => PageRoute.Open(BuildingInteriors.GetPageName(BuildingType.COLLECTION)),
            IsHere = static () => Pages.currentPage == CollectionPages.Building && !Pages.HasPopupOpen,
            Target = new LocalTarget { find = static () => CollectionsNextStepTip.PlaceableCollectionButton },
            // places the tutorial's speech bubble where the same character's greeting usually is
            BalloonTarget = new LocalTarget { find = static () => World.Current.Scenes.Find<CollectionSelectMenu>()?.characterPainel.Parent },
            BalloonPlacement = new() { anchor = new(0, 0.5f), pivot = new(0, 0.5f), offset = 2 * new Vector2(KeepersPlace, AboveTabs) },
            // explains why items are placed here, before the player gives one away
            SecondStep = new PointingTutorialState("Place", new LocalTarget { find = static () => CollectionsNextStepTip.EmptySlotButton }, null,
                CharacterType.DOZAVEVI, "collections_place", endTriggers: new AnyClickTriggerSettings()),
        }.Create(),
        new OptionalTutorial(TutorialStageType.Gallery, CharacterType.DOZAVEVI, "gallery")
        {
            OpenPlace = static () => PageRoute.Open(BuildingInteriors.GetPageName(BuildingType.GALLERY)),
            IsHere = static () => (Pages.currentPage == GalleryPages.Visualization || GalleryPages.IsEditing(Pages.currentPage)) && !Pages.HasPopupOpen,
            Target = PointingTutorialState.FindByName("furnish"),
            SecondStep = new PointingTutorialState("Favourite", new InventoryTarget { forceOpenInventory = true },
                endTriggers: new AnyClickTriggerSettings()) { isTargetExpected = static () => Pages.currentPage == GalleryPages.Edit },
        }.Create(),
    ];
}
