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

    /// <summary>A find in the drawer is to be laid down.</summary>
    static DoorStage In(TutorialStageType lesson, CharacterType speaker, string sentence, BuildingType house, Predicate<RuntimeItemData> fits)
    {
        // halls of different kinds have pages of their own
        var page = Interiors.NameOf(house);
        return new(lesson, speaker, sentence)
        {
            Door = () => PageWay.Open(page),
            IsHere = () => Pages.currentPage.StartsWith(page, StringComparison.Ordinal) && !Pages.HasPopupOpen,
            At = new InventoryTarget { forceOpenInventory = true, fits = fits },
        };
    }

    /// <summary>What was laid down is done.</summary>
    static Point Ready() => new("Ready", new LocalTarget { find = FindReady }, ends: new AnyClickTriggerSettings()) { isDue = static () => FindReady() is not null };

    public static SceneObject? FindReady() => World.Current.Scenes.FindAll<WorkshopSlotController>().Find(static slot => slot.machine.State == MachineState.Ready)?.Result;

    /// <summary>No set has a place for it.</summary>
    static bool IsJunk(RuntimeItemData item) => item.itemConfig?.Data.HasCollection() == false;
}
