namespace Vantor.Tutorial;

public sealed class WorkshopScripts : TutorialScript
{
    static readonly string college = Interiors.NameOf(BuildingType.COLLEGE), scrapyard = Interiors.NameOf(BuildingType.DISMANTLE), hall = Interiors.NameOf(BuildingType.ASSEMBLE);

    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        DoorStage.Create(TutorialStageType.College, static () => Pages.currentPage == college && !Pages.HasPopupOpen, new InventoryTarget { forceOpenInventory = true }, CharacterType.ZEZUDI, "college"),
        DoorStage.Create(TutorialStageType.Dismantle, static () => Pages.currentPage == scrapyard && !Pages.HasPopupOpen, new InventoryTarget { forceOpenInventory = true, fits = IsJunk }, CharacterType.KAITLYN, "dismantle"),
        DoorStage.Create(TutorialStageType.Assemble, static () => Pages.currentPage == hall && !Pages.HasPopupOpen, new InventoryTarget { forceOpenInventory = true, fits = static item => item.GetFrameType() != FrameType.NONE }, CharacterType.DAREZEDIV, "assemble",
            static () => Containers.Get<RuntimeAssembleScriptable>().Data.slots?.Exists(static slot => slot.HasItem()) == true),
    ];

    /// <summary>No set has a place for it.</summary>
    static bool IsJunk(RuntimeItemData item) => item.itemConfig?.Data.HasCollection() == false;
}
