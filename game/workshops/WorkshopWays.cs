using Vantor.App;
using Vantor.Assemble;
using Vantor.College;
using Vantor.RepairShop;

namespace Vantor;

/// <summary>The routes by which the game's --page switch opens workshops and halls with work in progress.</summary>
public sealed class WorkshopWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("laundry at work", static () => Work(BuildingType.CLEANING, static () => Containers.Get<RuntimeCleaningScriptable>().Data)),
        new("repair shop at work", static () => Work(BuildingType.REPAIRSHOP, static () => Containers.Get<RuntimeRepairShopScriptable>().Data)),
        new("repair chances", async static () =>
        {
            var slot = await SelectRepair();
            (slot.droppedItem, slot.item) = (slot.item, null);
            World.Current.Scenes.Find<RepairShopController>()!.OpenChanceOfSuccess().Forget();
        }),
        new("repair failed", async static () =>
        {
            await SelectRepair();
            var result = World.Current.Scenes.Find<RepairPageResultController>()!;
            result.Init();
            result.OpenView();
        }),
        new("college at work", static () => Work(BuildingType.COLLEGE, static () => Containers.Get<RuntimeCollegeScriptable>().Data)),
        .. ((FrameType[])[FrameType.VEHICLE, FrameType.AIRCRAFT, FrameType.WATERCRAFT]).Select(static kind => new PageWay($"bays {kind}".ToLowerInvariant(), () => ShowBays(kind, static _ => { }))),
        new("free bay", static () => ShowBays(FrameType.VEHICLE, static menu => menu.SelectSlot(0))),
    ];

    /// <summary>Opens a workshop with three occupied machines: one is running, one is about to finish, and one has finished.</summary>
    static async Task Work<T>(BuildingType building, Func<PlayerWorkshopData<T>> find) where T : WorkshopSlotData, new()
    {
        await PageWay.Open(Interiors.NameOf(building));
        var (menu, workshop) = (World.Current.Scenes.Find<PlacesMenu>()!, find());
        var (items, now) = (HelperItemsSorter.SorterItems(menu.inventory.sorterItemsSettings, Containers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData).Accepted, GameTimeController.GetServerCurrentTime());
        workshop.boughtSlots = 2;
        workshop.slots = [.. Enumerable.Range(1, 4).Select(static number => new T { slotNumber = number })];
        foreach (var (slot, item, seconds) in workshop.slots.Skip(1).Zip(items, (int[])[900, 5, -10]))
            (slot.item, slot.endTime) = (item, now.AddSeconds(seconds));
        workshop.slots.OfType<CollegeSlotData>().ToList().ForEach(static slot => slot.appraisalResult = new() { finalStatus = AppraisalStatus.AUTHENTIC });
        workshop.slots.OfType<RepairShopSlotData>().ToList().ForEach(static slot => slot.chance = 0.55f);
        menu.Refresh();
    }

    /// <summary>Selects the slot whose repair has finished.</summary>
    static async Task<RepairShopSlotData> SelectRepair()
    {
        await Work(BuildingType.REPAIRSHOP, static () => Containers.Get<RuntimeRepairShopScriptable>().Data);
        var shop = Containers.Get<RuntimeRepairShopScriptable>().Data;
        return shop.slotSelected = shop.slots[^1];
    }

    static async Task ShowBays(FrameType kind, Action<AssembleBuildingMenu> look)
    {
        await PageWay.Open(Interiors.NameOf(BuildingType.ASSEMBLE, kind == FrameType.VEHICLE ? "" : $"{kind}".ToLowerInvariant()));
        var menu = World.Current.Scenes.Find<AssembleBuildingMenu>()!;
        FillBays(menu.RuntimeAssembleData, kind);
        menu.GoToSlotSelection();
        await Wait.Seconds(1);
        look(menu);
    }

    /// <summary>Fills the slots of a hall, each in another state. In the boatyard, the finished boat is a golden one.</summary>
    internal static void FillBays(RuntimeAssembleData hall, FrameType kind)
    {
        var (items, now) = (Containers.Get<DatabaseItemsScriptable>(), GameTimeController.GetServerCurrentTime());
        var frames = Containers.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems.Where(frame => frame.frameType == kind).ToArray();
        hall.slots = [.. Enumerable.Range(1, 4).Select(number =>
        {
            var plan = frames[number % frames.Length];
            return number == 1 ? new AssembleSlot { slotNumber = 1 } : new()
            {
                slotNumber = number,
                frame = items.CreateRuntimeItemById(plan.id),
                parts = [.. plan.parts.Select(part => new FramePart { itemConfigId = part.itemConfigId, amount = number == 2 ? part.amount / 2 : part.amount })],
                goldenPurchased = number == 4 && kind == FrameType.WATERCRAFT,
                assembleEndTime = number switch { 3 => now.AddMinutes(50), 4 => now.AddSeconds(-5), _ => null },
            };
        })];
        hall.slots.ForEach(slot => slot.AdjustItemReference(items));
    }
}
