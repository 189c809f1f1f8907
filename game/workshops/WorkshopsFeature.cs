using Vantor.RepairShop;

namespace Vantor;

/// <summary>Registers the workshops, in which items are cleaned, repaired, appraised or dismantled.</summary>
public sealed class WorkshopsFeature : IFeature
{
    static readonly Lighting laundryLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.55f, 1, 0.75f)),
        SunColour = Colour.FromHex("FFF3DC"),
        SunStrength = 0.98f,
        SkyColour = Colour.FromHex("D3E8F5"),
        GroundColour = Colour.FromHex("DCEFEA"),
        SkyStrength = 0.84f,
        ZenithColour = Colour.FromHex("FDF3DF"),
        HorizonColour = Colour.FromHex("FDF3DF"),
    };

    static readonly Lighting repairShopLighting = laundryLighting with
    {
        SunColour = Colour.FromHex("FFE0B0"),
        SkyColour = Colour.FromHex("E6D3C4"),
        GroundColour = Colour.FromHex("E6C29C"),
        SkyStrength = 0.78f,
        ZenithColour = Colour.FromHex("D98B66"),
        HorizonColour = Colour.FromHex("D98B66"),
    };

    static readonly Lighting collegeLighting = laundryLighting with
    {
        SunColour = Colour.FromHex("FFEBC4"),
        SkyColour = Colour.FromHex("DCD6E6"),
        GroundColour = Colour.FromHex("E2C8A0"),
        SkyStrength = 0.76f,
        ZenithColour = Colour.FromHex("EAD9B8"),
        HorizonColour = Colour.FromHex("EAD9B8"),
    };

    static readonly Lighting scrapyardLighting = laundryLighting with
    {
        SunColour = Colour.FromHex("FFF0CC"),
        SunStrength = 1.12f,
        SkyColour = Colour.FromHex("C8DCEF"),
        GroundColour = Colour.FromHex("E0C9A2"),
        SkyStrength = 0.8f,
        ZenithColour = Colour.FromHex("8CC4EE"),
        HorizonColour = Colour.FromHex("DDEFFA"),
    };

    static readonly WorkshopRoomStyle laundryStyle = new("laundry_bay",
        ["laundry_towels", "laundry_dryers", "laundry_shelf"], CharacterType.BOB, AudioList.WORKSHOP_WASHING,
        CameraPosition: new(-1.9f, 2.7f, 9), WorkerPosition: new(0, 0, -0.4f), WorkerAngle: -14, AisleZ: 0.95f);

    static readonly WorkshopRoomStyle repairShopStyle = new("repair_bay",
        ["repair_tools", "repair_stove", "repair_gears"], CharacterType.EDGAR, AudioList.WORKSHOP_HAMMERING,
        CameraPosition: new(1.2f, 2.05f, 7.8f), WorkerPosition: new(0, 0, -0.4f), WorkerAngle: -30, CameraTargetY: 0.6f);

    static readonly WorkshopRoomStyle collegeStyle = new("college_bay",
        ["college_window", "college_clock", "college_books", "college_globe"], CharacterType.ZEZUDI, AudioList.WORKSHOP_STUDYING,
        CameraPosition: new(1, 3.9f, 7.7f), WorkerPosition: new(0, 0, -0.5f), WorkerAngle: -32,
        CameraTargetY: 0.56f);

    public void AddTo(World world)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.CLEANING, laundryLighting,
            static parent => WorkshopRoom.Build<WashingMachine>(parent, laundryStyle), CleaningController.Build);
        RoomRegistry.RegisterRoom(world, BuildingType.REPAIRSHOP, repairShopLighting,
            static parent => WorkshopRoom.Build<RepairMachine>(parent, repairShopStyle), RepairShopController.Build);
        RoomRegistry.RegisterRoom(world, BuildingType.COLLEGE, collegeLighting,
            static parent => WorkshopRoom.Build<AppraisalMachine>(parent, collegeStyle), CollegeController.Build);
        RoomRegistry.RegisterRoom(world, BuildingType.DISMANTLE, scrapyardLighting, ScrapyardRoom.Build, DismantleBuildingMenu.Build);

        ScenePages.AddPage(world, new(MaterialStorageFullPopup.PageName, MaterialStorageFullPopup.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(RepairPageResultController.ThrowAwayPopupName, BuildThrowAwayPopup) { IsPopup = true });
        PreloadWorkshopData(world);
    }

    /// <summary>Lets the game load the data of all workshops in advance, so that the player needn't wait for it when entering one.</summary>
    static void PreloadWorkshopData(World world)
    {
        AddPreload(world, GameData.Get<RuntimeCleaningScriptable>(), EndpointType.GetCleaningInfo, BuildingType.CLEANING);
        AddPreload(world, GameData.Get<RuntimeRepairShopScriptable>(), EndpointType.GetRepairShopInfo, BuildingType.REPAIRSHOP);
        AddPreload(world, GameData.Get<RuntimeCollegeScriptable>(), EndpointType.GetCollegeInfo, BuildingType.COLLEGE);
        AddPreload(world, GameData.Get<RuntimeDismantleScriptable>(), EndpointType.GetDismantleInfo, BuildingType.DISMANTLE);
    }

    static RepairPageResultController? RepairResultPage => World.Current.Scenes.Find<RepairPageResultController>();

    /// <summary>Builds the popup that asks whether to throw away an item whose repair has failed.</summary>
    static UIPage BuildThrowAwayPopup(SceneObject canvas) => canvas.AddConfirmationPopup(
        RepairPageResultController.ThrowAwayPopupName, TextTables.RepairShop, textKey: "throw_away",
        onConfirm: static () => RepairResultPage?.CollectItem(payToCollect: false).Forget(),
        getTextValues: static () => [RepairResultPage?.ItemName]);

    /// <summary>Lets the game load the data of a workshop in advance.</summary>
    static void AddPreload(World world, ILoad workshop, EndpointType endpoint, BuildingType type) =>
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload.Add(new(workshop, endpoint, $"{type}"));
}
