using Vantor.App;
using Vantor.Assemble;

namespace Vantor.Tutorial;

public sealed class WorkshopScripts : TutorialScript
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        (In(TutorialStageType.College, CharacterType.ZEZUDI, "college", BuildingType.COLLEGE, static _ => true) with
        {
            Onto = new SlotTarget { targetType = SlotTarget.TargetType.Index, isFree = true },
            Gift = CollegeSlotController.FirstFind,
            Then = Ready(),
        }).Create(),
        (In(TutorialStageType.Dismantle, CharacterType.KAITLYN, "dismantle", BuildingType.DISMANTLE, IsJunk) with
        {
            Onto = new SlotTarget { targetType = SlotTarget.TargetType.Index, isFree = true },
            Gift = SlotDismantleItem.FirstFind,
            Then = Ready(),
        }).Create(),
        (In(TutorialStageType.Assemble, CharacterType.DAREZEDIV, "assemble", BuildingType.ASSEMBLE, static item => item.GetFrameType() != FrameType.NONE) with
        {
            Door = static () => PageWay.Open(Interiors.NameOf(BuildingType.ASSEMBLE, "watercraft")),
            Onto = new LocalTarget { waitReference = true },
            Deed = static () => World.Current.Scenes.Find<AssembleBuildingMenu>()?.RuntimeAssembleData.slots?.Exists(static slot => slot.HasItem()) == true,
        }).Create(),
    ];

    /// <summary>Creates a tutorial in which the player puts an item from the storage into a slot.</summary>
    static DoorStage In(TutorialStageType lesson, CharacterType speaker, string sentence, BuildingType house, Predicate<RuntimeItemData> fits)
    {
        // only the beginning is compared, because each kind of hall has its own page
        var page = Interiors.NameOf(house);
        return new(lesson, speaker, sentence)
        {
            Door = () => PageWay.Open(page),
            IsHere = () => Pages.currentPage.StartsWith(page, StringComparison.Ordinal) && !Pages.HasPopupOpen,
            At = new InventoryTarget { forceOpenInventory = true, fits = fits },
        };
    }

    /// <summary>Creates the tutorial step that points at a finished item.</summary>
    static Point Ready() => new("Ready", new LocalTarget { find = FindReady }, ends: new AnyClickTriggerSettings()) { isDue = static () => FindReady() is not null };

    public static SceneObject? FindReady() => World.Current.Scenes.FindAll<WorkshopSlotController>().Find(static slot => slot.machine.State == MachineState.Ready)?.Result;

    /// <summary>Returns true if the item belongs to no collection.</summary>
    static bool IsJunk(RuntimeItemData item) => item.itemConfig?.Data.HasCollection() == false;
}
