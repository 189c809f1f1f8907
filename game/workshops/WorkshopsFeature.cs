using Vantor.RepairShop;

namespace Vantor;

/// <summary>Registers the workshops, in which items are cleaned, repaired, appraised or dismantled.</summary>
public sealed class WorkshopsFeature : IFeature
{
    static readonly Lighting laundryLight = new()
    {
        SunDirection = Vector3.Normalize(new(-0.55f, 1, 0.75f)),
        SunColour = Colour.FromHex("FFF3DC"),
        SunStrength = 0.98f,
        SkyColour = Colour.FromHex("D3E8F5"),
        GroundColour = Colour.FromHex("DCEFEA"),
        SkyStrength = 0.84f,
        Zenith = Colour.FromHex("FDF3DF"),
        Horizon = Colour.FromHex("FDF3DF"),
    };

    static readonly Lighting repairLight = laundryLight with
    {
        SunColour = Colour.FromHex("FFE0B0"),
        SkyColour = Colour.FromHex("E6D3C4"),
        GroundColour = Colour.FromHex("E6C29C"),
        SkyStrength = 0.78f,
        Zenith = Colour.FromHex("D98B66"),
        Horizon = Colour.FromHex("D98B66"),
    };

    static readonly Lighting collegeLight = laundryLight with
    {
        SunColour = Colour.FromHex("FFEBC4"),
        SkyColour = Colour.FromHex("DCD6E6"),
        GroundColour = Colour.FromHex("E2C8A0"),
        SkyStrength = 0.76f,
        Zenith = Colour.FromHex("EAD9B8"),
        Horizon = Colour.FromHex("EAD9B8"),
    };

    static readonly Lighting yardLight = laundryLight with
    {
        SunColour = Colour.FromHex("FFF0CC"),
        SunStrength = 1.12f,
        SkyColour = Colour.FromHex("C8DCEF"),
        GroundColour = Colour.FromHex("E0C9A2"),
        SkyStrength = 0.8f,
        Zenith = Colour.FromHex("8CC4EE"),
        Horizon = Colour.FromHex("DDEFFA"),
    };

    static readonly WorkshopRoomStyle laundry = new("laundry_bay",
        ["laundry_towels", "laundry_dryers", "laundry_shelf"], CharacterType.BOB, AudioList.WORKSHOP_WASHING,
        CameraPosition: new(-1.5f, 2.25f, 7.2f), WorkerPosition: new(-0.12f, 0, 0.55f), WorkerAngle: -14);

    static readonly WorkshopRoomStyle repairShop = new("repair_bay",
        ["repair_tools", "repair_gears", "repair_stove"], CharacterType.EDGAR, AudioList.WORKSHOP_HAMMERING,
        CameraPosition: new(2, 1.6f, 7), WorkerPosition: new(0.1f, 0, 0), WorkerAngle: -30);

    static readonly WorkshopRoomStyle college = new("college_bay",
        ["college_window", "college_clock", "college_books", "college_globe"], CharacterType.ZEZUDI, AudioList.WORKSHOP_STUDYING,
        CameraPosition: new(0.9f, 3.4f, 7), WorkerPosition: new(0, 0, -0.5f), WorkerAngle: 10);

    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.CLEANING, laundryLight,
            static parent => WorkshopRoom.Build<WashingMachine>(parent, laundry), CleaningController.Build);
        Rooms.Add(world, BuildingType.REPAIRSHOP, repairLight,
            static parent => WorkshopRoom.Build<RepairMachine>(parent, repairShop), RepairShopController.Build);
        Rooms.Add(world, BuildingType.COLLEGE, collegeLight,
            static parent => WorkshopRoom.Build<AppraisalMachine>(parent, college), CollegeController.Build);
        Rooms.Add(world, BuildingType.DISMANTLE, yardLight, ScrapyardRoom.Build, DismantleBuildingMenu.Build);
        ScenePages.Add(world, new(MaterialStorageFullPopup.PageName, MaterialStorageFullPopup.Build) { IsPopup = true });
        ScenePages.Add(world, new(RepairPageResultController.ThrowAwayConfirmation,
            static canvas => canvas.ConfirmationPopup(RepairPageResultController.ThrowAwayConfirmation, Texts.RepairShop, "throw_away",
                static () => RepairResult?.CollectItem(false).Forget(), static () => [RepairResult?.ItemName])) { IsPopup = true });
        Preload(world, DataContainers.Get<RuntimeCleaningScriptable>(), EndpointType.GetCleaningInfo, BuildingType.CLEANING);
        Preload(world, DataContainers.Get<RuntimeRepairShopScriptable>(), EndpointType.GetRepairShopInfo, BuildingType.REPAIRSHOP);
        Preload(world, DataContainers.Get<RuntimeCollegeScriptable>(), EndpointType.GetCollegeInfo, BuildingType.COLLEGE);
        Preload(world, DataContainers.Get<RuntimeDismantleScriptable>(), EndpointType.GetDismantleInfo, BuildingType.DISMANTLE);
    }

    static RepairPageResultController? RepairResult => World.Current.Scenes.Find<RepairPageResultController>();

    static void Preload(World world, ILoad workshop, EndpointType endpoint, BuildingType type) =>
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints.Add(new(workshop, endpoint, $"{type}"));
}
