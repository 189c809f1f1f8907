using Vantor.App;
using Vantor.Assemble;

namespace Vantor;

/// <summary>The routes by which the game's --page switch shows the managers, and the buildings with and without them.</summary>
public sealed class ManagerPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("manager pawnshop", static () => Apply(BuildingInteriors.GetPageName(BuildingType.PAWNSHOP))),
        new("manager pawnshop known",
            static () => Apply(BuildingInteriors.GetPageName(BuildingType.PAWNSHOP))) { PreparePlayer = static player => Employ(player, "pawnshop_path", -10) },
        new("manager pawnshop at work", static () =>
            PageRoute.Open(BuildingInteriors.GetPageName(BuildingType.PAWNSHOP))) { PreparePlayer = static player => Employ(player, "pawnshop_path") },
        new("manager hall", static () => Apply(BuildingInteriors.GetPageName(BuildingType.ASSEMBLE))),
        new("hall at work", Build),
        new("hall at work with a manager", Build) { PreparePlayer = static player => Employ(player, "assemble_path") },
        new("golden offer", static async () =>
        {
            await Build();
            await Wait.Seconds(1);
            World.Current.Scenes.FindObject("in gold")!.Get<Button>()!.Click();
            await Wait.Seconds(1.2f);
        }),
    ];

    /// <summary>Keeps the manager's offer from opening by itself.</summary>
    public void PreventPopups() => ManagerController.PostponePopup("pawnshop", DateTime.MaxValue);

    static async Task Apply(string room)
    {
        await PageRoute.Open(room);
        World.Current.Scenes.Find<ManagerController>()!.TriggerManagerPopUp();
    }

    /// <summary>Opens the slot in which a vehicle is being assembled.</summary>
    static async Task Build()
    {
        await PageRoute.Open(BuildingInteriors.GetPageName(BuildingType.ASSEMBLE));
        var menu = World.Current.Scenes.Find<AssembleBuildingMenu>()!;
        var hall = menu.RuntimeAssembleData;
        if (!hall.slots!.Exists(static slot => slot.assembleEndTime is not null))
            WorkshopPageRoutes.FillBays(hall, FrameType.VEHICLE);
        await menu.SelectSlotInProgress(hall.slots!.Find(static slot => slot.assembleEndTime is not null)!.slotNumber);
    }

    /// <param name="hours">The hours until the manager's contract ends. Negative if it has ended.</param>
    static void Employ(PlayerData player, string house, double hours = 31)
    {
        var (building, now) = (player.playerCity.buildingsData.Find(one => one.buildingConfigId == house)!, DateTime.UtcNow);
        var manager = new BaseManagerSaveData
        {
            id = building.playerBuildingId,
            hasBoughtCounter = 1,
            hiredOn = now.AddHours(hours - 72),
            expirationDate = now.AddHours(hours),
        };
        if (building.buildingType == BuildingType.ASSEMBLE)
            player.playerBuffs.assembleManager = [manager];
        else
            player.playerBuffs.pawnshopManager = manager;
    }
}
