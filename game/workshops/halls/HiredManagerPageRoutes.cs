using Vantor.App;
using Vantor.Assemble;

namespace Vantor;

/// <summary>Opens the pawnshop and a vehicle hall with and without a manager, for screenshots.</summary>
public sealed class HiredManagerPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("manager pawnshop", static () => OpenManagerOffer(BuildingType.PAWNSHOP)),
        new("manager pawnshop known", static () => OpenManagerOffer(BuildingType.PAWNSHOP))
        {
            // the manager's contract has ended 10 hours ago
            PrepareTestPlayer = static player => HireManager(player, "pawnshop_path", hoursUntilEnd: -10),
        },
        new("manager pawnshop at work", static () => PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.PAWNSHOP)))
        {
            PrepareTestPlayer = static player => HireManager(player, "pawnshop_path", hoursUntilEnd: 31),
        },
        new("manager hall", static () => OpenManagerOffer(BuildingType.ASSEMBLE)),
        new("hall at work", OpenVehicleAssembly),
        new("hall at work with a manager", OpenVehicleAssembly)
        {
            PrepareTestPlayer = static player => HireManager(player, "assemble_path", hoursUntilEnd: 31),
        },
        new("golden offer", OpenGoldenOffer),
    ];

    /// <summary>Prevents the popup that offers to hire a manager for the pawnshop from opening automatically.</summary>
    public void PreventPopupsCoveringPage() => ManagerController.PostponePopup("pawnshop", DateTime.MaxValue);

    static async Task OpenManagerOffer(BuildingType building)
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(building));
        World.Current.Scenes.Find<ManagerController>()!.TriggerManagerPopUp();
    }

    /// <summary>
    /// For a screenshot, opens the popup that sells the golden version of a vehicle, and waits until a brush has painted half of the vehicle there.
    /// </summary>
    static async Task OpenGoldenOffer()
    {
        await OpenVehicleAssembly();

        // meanwhile, the button that opens the popup appears
        await Wait.Seconds(1);
        var offerButton = World.Current.Scenes.FindObject("in gold")!.Get<Button>()!;
        offerButton.Click();

        const float secondsUntilHalfIsPainted = 1.2f;
        await Wait.Seconds(secondsUntilHalfIsPainted);
    }

    /// <summary>Opens a vehicle hall at the slot in which a vehicle is being assembled.</summary>
    static async Task OpenVehicleAssembly()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(BuildingPageRegistry.GetPageName(BuildingType.ASSEMBLE));
        var menu = World.Current.Scenes.Find<AssembleBuildingMenu>()!;
        var hall = menu.RuntimeAssembleData;

        // if the test player is assembling no vehicle, fills the hall with examples, of which one is in progress
        if (FindSlotInProgress(hall) is null)
            WorkshopPageRoutes.FillHallSlots(hall, FrameType.VEHICLE);

        var slot = FindSlotInProgress(hall)!;
        await menu.SelectSlotInProgress(slot.slotNumber);
    }

    static AssembleSlot? FindSlotInProgress(RuntimeAssembleData hall) => hall.slots!.Find(static slot => slot.assembleEndTime is not null);

    /// <summary>Gives the test player a manager for the pawnshop or a vehicle hall, with a contract for three days.</summary>
    /// <param name="hoursUntilEnd">The hours until the manager's contract ends; negative if it has already ended.</param>
    static void HireManager(PlayerData player, string buildingConfigId, double hoursUntilEnd)
    {
        const int contractDays = 3;
        var building = player.playerCity.buildingsData.Find(candidate => candidate.buildingConfigId == buildingConfigId)!;
        var contractEnd = DateTime.UtcNow.AddHours(hoursUntilEnd);
        var manager = new BaseManagerSaveData
        {
            id = building.playerBuildingId,
            hasBoughtCounter = 1,
            hiredOn = contractEnd.AddDays(-contractDays),
            expirationDate = contractEnd,
        };

        // each vehicle hall can have its own manager, so the halls have a list
        if (building.buildingType == BuildingType.ASSEMBLE)
            player.playerBuffs.assembleManager = [manager];
        else
            player.playerBuffs.pawnshopManager = manager;
    }
}
