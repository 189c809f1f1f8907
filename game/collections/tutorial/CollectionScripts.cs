namespace Vantor.Tutorial;

public sealed class CollectionScripts : TutorialScript
{
    static readonly string album = Interiors.NameOf(BuildingType.COLLECTION);

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        DoorStage.Create(TutorialStageType.Collections, static () => Pages.currentPage == album && !Pages.HasPopupOpen, new CollectionTarget { itemTargetType = ItemTargetType.ANY_ITEM }, CharacterType.DOZAVEVI, "collections"),
        DoorStage.Create(TutorialStageType.Gallery, static () => Pages.currentPage == GalleryPages.Visualization && !Pages.HasPopupOpen, Point.Named("furnish"), CharacterType.DOZAVEVI, "gallery"),
    ];
}
