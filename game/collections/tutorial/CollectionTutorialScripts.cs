using Vantor.App;

namespace Vantor.Tutorial;

/// <summary>The tutorials of the collections building and of the gallery.</summary>
public sealed class CollectionTutorialScripts : TutorialScript
{
    const float GreetingOffsetX = 224, GreetingOffsetY = 9;

    public override IEnumerable<TutorialStage> TutorialStages => [CreateCollectionsTutorial(), CreateGalleryTutorial()];

    /// <summary>Points at a collection to which the player can add an item, and then at the button that places the item.</summary>
    static TutorialStage CreateCollectionsTutorial() => new OptionalTutorial(TutorialStageType.Collections, CharacterType.DOZAVEVI, "collections")
    {
        OpenPage = static () => PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION)),
        IsPlayerOnTutorialPage = static () => GameData.Pages.currentPage == CollectionPageNames.MainPage && !GameData.Pages.HasPopupOpen,
        PointingTarget = new LocalTarget { findTarget = static () => CollectionsNextStepTip.FillableCollectionButton },

        // places the tutorial's speech balloon where the same character's greeting usually is
        ObjectBesideBalloon = new LocalTarget { findTarget = static () => World.Current.Scenes.Find<CollectionSelectMenu>()?.characterPainel.Parent },
        BalloonPlacement = new() { anchor = new(0, 0.5f), pivot = new(0, 0.5f), offset = 2 * new Vector2(GreetingOffsetX, GreetingOffsetY) },

        // explains why items are placed in collections, before the player places the first one
        SecondStep = new PointingTutorialState("Place", new LocalTarget { findTarget = static () => CollectionsNextStepTip.FillableSlotButton }, isDone: null,
            CharacterType.DOZAVEVI, "collections_place", endTriggers: new AnyClickTriggerSettings()),
    }.CreateStage();

    /// <summary>Points at the button that opens the gallery's editor, and then at an item that can be shown in the gallery.</summary>
    static TutorialStage CreateGalleryTutorial() => new OptionalTutorial(TutorialStageType.Gallery, CharacterType.DOZAVEVI, "gallery")
    {
        OpenPage = static () => PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.GALLERY)),
        IsPlayerOnTutorialPage = static () => !GameData.Pages.HasPopupOpen
            && (GameData.Pages.currentPage == GalleryPageNames.OwnGallery || GalleryPageNames.IsEditorPage(GameData.Pages.currentPage)),
        PointingTarget = LocalTarget.ForObjectNamed("furnish"),
        IsTargetExpected = static () => GameData.Inventory.itemsData.Exists(GalleryData.CanShowItem),
        SecondStep = new PointingTutorialState("Favourite", new InventoryTarget { forceOpenInventory = true }, endTriggers: new AnyClickTriggerSettings())
        {
            isTargetExpected = static () => GameData.Pages.currentPage == GalleryPageNames.RoomEditing,
        },
    }.CreateStage();
}
