using Vantor.App;

namespace Vantor.Tutorial;

public sealed class CollectionScripts : TutorialScript
{
    const float KeepersPlace = 224, AboveTabs = 9;

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        new DoorStage(TutorialStageType.Collections, CharacterType.DOZAVEVI, "collections")
        {
            Door = static () => PageWay.Open(Interiors.NameOf(BuildingType.COLLECTION)),
            IsHere = static () => Pages.currentPage == CollectionPages.Building && !Pages.HasPopupOpen,
            At = new LocalTarget { find = static () => CollectionsWayOn.Wanted },
            // the tutorial's speech bubble takes the place of her usual one
            SpeaksAt = new LocalTarget { find = static () => World.Current.Scenes.Find<CollectionSelectMenu>()?.characterPainel.Parent },
            Balloon = new() { anchor = new(0, 0.5f), pivot = new(0, 0.5f), offset = 2 * new Vector2(KeepersPlace, AboveTabs) },
            // explains why items are placed here, before the player gives one away
            Then = new Point("Place", new LocalTarget { find = static () => CollectionsWayOn.FreePlace }, null, CharacterType.DOZAVEVI, "collections_place", ends: new AnyClickTriggerSettings()),
        }.Create(),
        new DoorStage(TutorialStageType.Gallery, CharacterType.DOZAVEVI, "gallery")
        {
            Door = static () => PageWay.Open(Interiors.NameOf(BuildingType.GALLERY)),
            IsHere = static () => (Pages.currentPage == GalleryPages.Visualization || GalleryPages.IsEditing(Pages.currentPage)) && !Pages.HasPopupOpen,
            At = Point.Named("furnish"),
            Then = new Point("Favourite", new InventoryTarget { forceOpenInventory = true }, ends: new AnyClickTriggerSettings()) { isDue = static () => Pages.currentPage == GalleryPages.Edit },
        }.Create(),
    ];
}
