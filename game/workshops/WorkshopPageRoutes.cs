using Vantor.App;
using Vantor.Assemble;
using Vantor.College;
using Vantor.RepairShop;

namespace Vantor;

/// <summary>Opens workshops and vehicle halls in different states, for screenshots.</summary>
public sealed class WorkshopPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("laundry at work", static () => OpenWorkshopAtWork(BuildingType.CLEANING, static () => GameData.Laundry)),
        new("repair shop at work", static () => OpenWorkshopAtWork(BuildingType.REPAIRSHOP, static () => GameData.RepairShop)),
        new("repair chances", OpenRepairOptions),
        new("repair failed", OpenFailedRepair),
        new("college at work", static () => OpenWorkshopAtWork(BuildingType.COLLEGE, static () => GameData.College)),
        new("bays vehicle", static () => OpenHallBays(FrameType.VEHICLE)),
        new("bays aircraft", static () => OpenHallBays(FrameType.AIRCRAFT)),
        new("bays watercraft", static () => OpenHallBays(FrameType.WATERCRAFT)),
        new("free bay", static async () =>
        {
            var menu = await OpenHallBays(FrameType.VEHICLE);
            menu.SelectSlot(0);
        }),
    ];

    /// <summary>Opens a workshop with four slots: an empty one, and three with an item. One item needs some more time, one is almost finished, and one is
    /// finished.</summary>
    static async Task OpenWorkshopAtWork<T>(BuildingType building, Func<PlayerWorkshopData<T>> getWorkshop) where T : WorkshopSlotData, new()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(building));
        var menu = World.Current.Scenes.Find<ItemSlotsMenu>()!;
        var workshop = getWorkshop();
        workshop.boughtSlots = 2;
        workshop.slots = [.. Enumerable.Range(1, 4).Select(static number => new T { slotNumber = number })];

        var acceptedItems = HelperItemsSorter.SorterItems(menu.inventory.sorterItemsSettings, GameData.Inventory.itemsData).Accepted;
        FillUsedSlots(workshop.slots.Skip(1), acceptedItems);

        // the results of an appraisal and a repair; the other workshops have none
        foreach (var slot in workshop.slots.OfType<CollegeSlotData>())
            slot.appraisalResult = new() { finalStatus = AppraisalStatus.AUTHENTIC };
        foreach (var slot in workshop.slots.OfType<RepairShopSlotData>())
            slot.chance = 0.55f;
        menu.Refresh();
    }

    /// <summary>Puts one item into each slot, with different remaining times.</summary>
    static void FillUsedSlots(IEnumerable<WorkshopSlotData> slots, IEnumerable<RuntimeItemData> items)
    {
        // the work on the last item has already ended
        int[] remainingSeconds = [900, 5, -10];
        var now = GameTimeController.GetServerCurrentTime();
        foreach (var (slot, item, seconds) in slots.Zip(items, remainingSeconds))
        {
            slot.item = item;
            slot.endTime = now.AddSeconds(seconds);
        }
    }

    /// <summary>Opens the popup in which the player chooses the chance of success of a repair.</summary>
    static async Task OpenRepairOptions()
    {
        var slot = await SelectFinishedRepair();

        // turns the repaired item into one that was only dropped on the machine
        slot.droppedItem = slot.item;
        slot.item = null;
        World.Current.Scenes.Find<RepairShopController>()!.OpenChanceOfSuccess().Forget();
    }

    /// <summary>Opens the result of a failed repair. The item is still broken, because it comes from the storage.</summary>
    static async Task OpenFailedRepair()
    {
        await SelectFinishedRepair();
        var result = World.Current.Scenes.Find<RepairPageResultController>()!;
        result.Init();
        result.OpenView();
    }

    /// <summary>Opens the repair shop and selects the slot whose repair has finished.</summary>
    static async Task<RepairShopSlotData> SelectFinishedRepair()
    {
        await OpenWorkshopAtWork(BuildingType.REPAIRSHOP, static () => GameData.RepairShop);
        var finishedSlot = GameData.RepairShop.slots[^1];
        GameData.RepairShop.slotSelected = finishedSlot;
        return finishedSlot;
    }

    /// <summary>Opens the overview of a vehicle hall, with vehicles in different states.</summary>
    static async Task<AssembleBuildingMenu> OpenHallBays(FrameType frameType)
    {
        // the hall for ground vehicles has the page name without an addition
        var pageVariant = frameType == FrameType.VEHICLE ? "" : $"{frameType}".ToLowerInvariant();
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.ASSEMBLE, pageVariant));

        var menu = World.Current.Scenes.Find<AssembleBuildingMenu>()!;
        FillHallSlots(menu.RuntimeAssembleData, frameType);
        menu.GoToSlotSelection();

        // the camera needs some time to reach the bays
        await Wait.Seconds(1);
        return menu;
    }

    /// <summary>Fills the slots of a vehicle hall: an empty one, a vehicle without some parts, one that is being assembled, and a finished one.</summary>
    internal static void FillHallSlots(RuntimeAssembleData hall, FrameType frameType)
    {
        var now = GameTimeController.GetServerCurrentTime();
        var allFrames = GameData.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems;
        var frames = allFrames.Where(frame => frame.frameType == frameType).ToArray();

        var withoutHalfOfParts = CreateHallSlot(slotNumber: 2, frames);
        foreach (var part in withoutHalfOfParts.parts)
            part.amount /= 2;

        var inProgress = CreateHallSlot(slotNumber: 3, frames);
        inProgress.assembleEndTime = now.AddMinutes(50);

        // one of the three halls shows the golden version of a vehicle
        var finished = CreateHallSlot(slotNumber: 4, frames);
        finished.assembleEndTime = now.AddSeconds(-5);
        finished.goldenPurchased = frameType == FrameType.WATERCRAFT;

        hall.slots = [new() { slotNumber = 1 }, withoutHalfOfParts, inProgress, finished];
        hall.slots.ForEach(static slot => slot.AdjustItemReference(GameData.Items));
    }

    /// <summary>Creates a slot with a vehicle frame that has all its parts. Each slot has another kind of frame, if there are enough kinds.</summary>
    static AssembleSlot CreateHallSlot(int slotNumber, FrameItemData[] kindsOfFrames)
    {
        var frame = kindsOfFrames[slotNumber % kindsOfFrames.Length];
        return new()
        {
            slotNumber = slotNumber,
            frame = GameData.Items.CreateRuntimeItemById(frame.id),
            parts = [.. frame.parts.Select(static part => new FramePart { itemConfigId = part.itemConfigId, amount = part.amount })],
        };
    }
}
