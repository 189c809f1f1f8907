using Vantor.App;
using Vantor.Assemble;

namespace Vantor.Tutorial;

public sealed class WorkshopTutorialScripts : TutorialScript
{
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    public override IEnumerable<TutorialStage> Stages =>
    [
        (CreateItemTutorial(TutorialStageType.College, CharacterType.ZEZUDI, "college", BuildingType.COLLEGE, static _ => true) with
        {
            ArrowTarget = new SlotTarget { targetType = SlotTarget.TargetType.Index, isFree = true },
            FreeTutorialUse = CollegeSlotController.FreeHurryUp,
            SecondStep = CreateResultStep(),
        }).Create(),
        (CreateItemTutorial(TutorialStageType.Dismantle, CharacterType.KAITLYN, "dismantle", BuildingType.DISMANTLE, IsJunk) with
        {
            ArrowTarget = new SlotTarget { targetType = SlotTarget.TargetType.Index, isFree = true },
            FreeTutorialUse = SlotDismantleItem.FreeHurryUp,
            SecondStep = CreateResultStep(),
        }).Create(),
        (CreateItemTutorial(TutorialStageType.Assemble, CharacterType.DAREZEDIV, "assemble", BuildingType.ASSEMBLE,
            static item => item.GetFrameType() != FrameType.NONE) with
            {
                OpenPlace = static () => PageRoute.Open(BuildingInteriors.GetPageName(BuildingType.ASSEMBLE, "watercraft")),
                ArrowTarget = new LocalTarget { waitReference = true },
                IsDone = static () => World.Current.Scenes.Find<AssembleBuildingMenu>()
                    ?.RuntimeAssembleData.slots?.Exists(static slot => slot.HasItem()) == true,
            }).Create(),
    ];

    /// <summary>Creates a tutorial in which the player puts an item from the storage into a slot.</summary>
    static OptionalTutorial CreateItemTutorial(TutorialStageType lesson, CharacterType speaker,
        string sentence, BuildingType house, Predicate<RuntimeItemData> fits)
    {
        // only the beginning is compared, because each kind of hall has its own page
        var page = BuildingInteriors.GetPageName(house);
        return new(lesson, speaker, sentence)
        {
            OpenPlace = () => PageRoute.Open(page),
            IsHere = () => Pages.currentPage.StartsWith(page, StringComparison.Ordinal) && !Pages.HasPopupOpen,
            Target = new InventoryTarget { forceOpenInventory = true, filter = fits },
        };
    }

    /// <summary>Creates the tutorial step that points at a finished item.</summary>
    static PointingTutorialState CreateResultStep() => new("Ready",
        new LocalTarget { find = FindFinishedItem },
        endTriggers: new AnyClickTriggerSettings()) { isTargetExpected = static () => FindFinishedItem() is not null };

    public static SceneObject? FindFinishedItem() =>
        World.Current.Scenes.FindAll<WorkshopSlotController>().Find(static slot => slot.machine.State == MachineState.Ready)?.ResultTarget;

    /// <summary>Returns true if the item belongs to no collection.</summary>
    static bool IsJunk(RuntimeItemData item) => item.itemConfig?.Data.HasCollection() == false;
}
