using Vantor.App;
using Vantor.Assemble;
using Vantor.College;
using Vantor.RepairShop;

namespace Vantor;

/// <summary>What can be seen in workshops and halls while somebody works there.</summary>
public sealed class WorkshopWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("laundry at work", static () => Work<CleaningController>(BuildingType.CLEANING, static menu => menu.FillSample())),
        new("repair shop at work", static () => Work<RepairShopController>(BuildingType.REPAIRSHOP, static menu => menu.FillSample())),
        new("college at work", static () => Work<CollegeController>(BuildingType.COLLEGE, static menu => menu.FillSample())),
        .. ((FrameType[])[FrameType.VEHICLE, FrameType.AIRCRAFT, FrameType.WATERCRAFT]).Select(static kind => new PageWay($"bays {kind}".ToLowerInvariant(), () => ShowBays(kind, static _ => { }))),
        new("free bay", static () => ShowBays(FrameType.VEHICLE, static menu => menu.SelectSlot(0))),
    ];

    static async Task Work<T>(BuildingType building, Action<T> fill) where T : PlacesMenu
    {
        await PageTrip.Open(Interiors.NameOf(building));
        var menu = World.Current.Scenes.Find<T>()!;
        fill(menu);
        menu.Refresh();
    }

    static async Task ShowBays(FrameType kind, Action<AssembleBuildingMenu> look)
    {
        await PageTrip.Open(Interiors.NameOf(BuildingType.ASSEMBLE, kind == FrameType.VEHICLE ? "" : $"{kind}".ToLowerInvariant()));
        var menu = World.Current.Scenes.Find<AssembleBuildingMenu>()!;
        SampleHalls.Fill(menu.RuntimeAssembleData, kind);
        menu.GoToSlotSelection();
        await Wait.Seconds(1);
        look(menu);
    }
}
