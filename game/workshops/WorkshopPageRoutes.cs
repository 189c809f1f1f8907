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
        new("laundry at work", static () => OpenWorkshopAtWork(BuildingType.CLEANING, static () => GameData.Get<RuntimeCleaningScriptable>().Data)),
        new("repair shop at work",
            static () => OpenWorkshopAtWork(BuildingType.REPAIRSHOP, static () => GameData.Get<RuntimeRepairShopScriptable>().Data)),
        new("repair chances", async static () =>
        {
            var slot = await SelectFinishedRepair();
            slot.droppedItem = slot.item;
            slot.item = null;
            World.Current.Scenes.Find<RepairShopController>()!.OpenChanceOfSuccess().Forget();
        }),
        new("repair failed", async static () =>
        {
            await SelectFinishedRepair();
            var result = World.Current.Scenes.Find<RepairPageResultController>()!;
            result.Init();
            result.OpenView();
        }),
        new("college at work", static () => OpenWorkshopAtWork(BuildingType.COLLEGE, static () => GameData.Get<RuntimeCollegeScriptable>().Data)),
        .. ((FrameType[])[FrameType.VEHICLE, FrameType.AIRCRAFT, FrameType.WATERCRAFT])
            .Select(static frameType => new PageRoute($"bays {frameType}".ToLowerInvariant(), () => OpenHallBays(frameType, static _ => { }))),
        new("free bay", static () => OpenHallBays(FrameType.VEHICLE, static menu => menu.SelectSlot(0))),
    ];

    /// <summary>Opens a workshop in which one item is being worked on, one is almost finished, and one has been finished.</summary>
    static async Task OpenWorkshopAtWork<T>(BuildingType building, Func<PlayerWorkshopData<T>> getWorkshop) where T : WorkshopSlotData, new()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(building));
        var menu = World.Current.Scenes.Find<ItemSlotsMenu>()!;
        var workshop = getWorkshop();
        var items = HelperItemsSorter.SorterItems(menu.inventory.sorterItemsSettings,
            GameData.Inventory.itemsData).Accepted;
        var now = GameTimeController.GetServerCurrentTime();
        workshop.boughtSlots = 2;
        workshop.slots = [.. Enumerable.Range(1, 4).Select(static number => new T { slotNumber = number })];
        foreach (var (slot, item, seconds) in workshop.slots.Skip(1).Zip(items, (int[])[900, 5, -10]))
            (slot.item, slot.endTime) = (item, now.AddSeconds(seconds));
        workshop.slots.OfType<CollegeSlotData>().ToList().ForEach(static slot => slot.appraisalResult = new() { finalStatus = AppraisalStatus.AUTHENTIC });
        workshop.slots.OfType<RepairShopSlotData>().ToList().ForEach(static slot => slot.chance = 0.55f);
        menu.Refresh();
    }

    /// <summary>Opens the repair shop and selects the slot whose repair has finished.</summary>
    static async Task<RepairShopSlotData> SelectFinishedRepair()
    {
        await OpenWorkshopAtWork(BuildingType.REPAIRSHOP, static () => GameData.Get<RuntimeRepairShopScriptable>().Data);
        var shop = GameData.Get<RuntimeRepairShopScriptable>().Data;
        return shop.slotSelected = shop.slots[^1];
    }

    static async Task OpenHallBays(FrameType frameType, Action<AssembleBuildingMenu> onOpened)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.ASSEMBLE,
            frameType == FrameType.VEHICLE ? "" : $"{frameType}".ToLowerInvariant()));
        var menu = World.Current.Scenes.Find<AssembleBuildingMenu>()!;
        FillHallSlots(menu.RuntimeAssembleData, frameType);
        menu.GoToSlotSelection();
        await Wait.Seconds(1);
        onOpened(menu);
    }

    /// <summary>Fills the slots of a vehicle hall with vehicles in different states. The first slot stays empty.</summary>
    internal static void FillHallSlots(RuntimeAssembleData hall, FrameType frameType)
    {
        var items = GameData.Items;
        var now = GameTimeController.GetServerCurrentTime();
        var frames = GameData.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems.Where(frame => frame.frameType == frameType).ToArray();
        hall.slots = [.. Enumerable.Range(1, 4).Select(number =>
        {
            var frameData = frames[number % frames.Length];
            return number == 1 ? new AssembleSlot { slotNumber = 1 } : new()
            {
                slotNumber = number,
                frame = items.CreateRuntimeItemById(frameData.id),
                parts = [.. frameData.parts.Select(
                    part => new FramePart { itemConfigId = part.itemConfigId, amount = number == 2 ? part.amount / 2 : part.amount })],
                goldenPurchased = number == 4 && frameType == FrameType.WATERCRAFT,
                assembleEndTime = number switch { 3 => now.AddMinutes(50), 4 => now.AddSeconds(-5), _ => null },
            };
        })];
        hall.slots.ForEach(slot => slot.AdjustItemReference(items));
    }
}
