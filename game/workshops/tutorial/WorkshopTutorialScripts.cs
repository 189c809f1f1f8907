using Vantor.App;
using Vantor.Assemble;

namespace Vantor.Tutorial;

public sealed class WorkshopTutorialScripts : TutorialScript
{
    public override IEnumerable<TutorialStage> TutorialStages =>
    [
        (CreateItemTutorial(TutorialStageType.College, CharacterType.ZEZUDI, "college", BuildingType.COLLEGE, static _ => true) with
        {
            ArrowTarget = new SlotTarget { targetType = SlotTarget.TargetType.Index, isFree = true },
            FreeOperation = CollegeSlotController.FreeHurryUpInTutorial,
            SecondStep = CreateResultStep(),
        }).CreateStage(),
        (CreateItemTutorial(TutorialStageType.Dismantle, CharacterType.KAITLYN, "dismantle", BuildingType.DISMANTLE, IsJunkForPress) with
        {
            ArrowTarget = new SlotTarget { targetType = SlotTarget.TargetType.Index, isFree = true },
            FreeOperation = SlotDismantleItem.FreeHurryUpInTutorial,
            SecondStep = CreateResultStep(),
        }).CreateStage(),
        (CreateItemTutorial(TutorialStageType.Assemble, CharacterType.DAREZEDIV, "assemble", BuildingType.ASSEMBLE,
            static item => item.GetFrameType() != FrameType.NONE) with
            {
                OpenPage = static () => PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.ASSEMBLE, "watercraft")),
                ArrowTarget = new LocalTarget { waitReference = true },
                IsDone = HasVehicleInHall,
            }).CreateStage(),
    ];

    /// <summary>Returns true if the player is in a vehicle hall and has put a vehicle frame into one of its slots.</summary>
    static bool HasVehicleInHall()
    {
        var slots = World.Current.Scenes.Find<AssembleBuildingMenu>()?.RuntimeAssembleData.slots ?? [];
        return slots.Exists(static slot => slot.HasItem());
    }

    /// <summary>Creates a tutorial in which the player puts an item from the storage into a slot of a building.</summary>
    static OptionalTutorial CreateItemTutorial(TutorialStageType tutorial, CharacterType speaker,
        string textKey, BuildingType building, Predicate<RuntimeItemData> itemFilter)
    {
        // the name of the building's page; the vehicle halls have three pages, whose names all begin with this text
        var page = BuildingPageRegistry.GetPageName(building);
        return new(tutorial, speaker, textKey)
        {
            OpenPage = () => PageRoute.OpenPageAndWaitUntilLoaded(page),
            IsPlayerOnTutorialPage = () => GameData.Pages.currentPage.StartsWith(page, StringComparison.Ordinal) && !GameData.Pages.HasPopupOpen,
            PointingTarget = new InventoryTarget { forceOpenInventory = true, itemFilter = itemFilter },
        };
    }

    /// <summary>Creates the tutorial step that points at a finished item, until the player taps.</summary>
    static PointingTutorialState CreateResultStep() => new("Ready",
        new LocalTarget { findTarget = FindFinishedItemToPointAt }, endTriggers: new AnyClickTriggerSettings())
    { isTargetExpected = static () => FindFinishedItemToPointAt() is not null };

    /// <summary>Returns the object that the player taps to collect a finished item; null if no machine has finished.</summary>
    public static SceneObject? FindFinishedItemToPointAt()
    {
        var slots = World.Current.Scenes.FindAll<WorkshopSlotController>();
        var finishedSlot = slots.Find(static slot => slot.IsResultReady);
        return finishedSlot?.ResultTapTarget;
    }

    /// <summary>Returns true if the item fits into a press and belongs to no collection. Vehicles and their frames only fit on the crane.</summary>
    static bool IsJunkForPress(RuntimeItemData item) =>
        item.itemConfig?.Data is { itemType: ItemType.NORMAL or ItemType.PART } kind && !kind.HasCollection();
}
