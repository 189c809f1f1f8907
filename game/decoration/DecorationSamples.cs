namespace Vantor;

/// <summary>Monuments, squares and skins to look at on their own.</summary>
static class DecorationSamples
{
    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public static void Register(World world)
    {
        foreach (var placed in (ReadOnlySpan<int>)[0, 2, 4, 5])
            SamplePage.Register(world, $"monuments_{placed}", player => Collect(player, placed), static () =>
            {
                Send(new TriggerChangePage(CityPages.Transition));
                City.StatueBuildingsView[1].FocusModelCamera();
            });
        foreach (var placed in (ReadOnlySpan<int>)[4, 5])
            SamplePage.Register(world, placed == 5 ? "monument_completes" : "monument_grows", player => Collect(player, placed - 1), () =>
            {
                Send(new TriggerChangePage(CityPages.Transition));
                Containers.Get<RuntimeCollectionsScriptable>().CurrentData.collectionsSaveData[0].placedItemsSlot = [.. new[] { 1, 3, 5, 2, 4 }.Take(placed)];
                (City.StatueBuildingsView[0] as StatueBuildingView)!.SetRepairPartStatue();
            });
        SamplePage.Register(world, DecorationPages.MainStatue, static player => Collect(player, 3), static () => City.StatueBuildingsView[0].OnTapBuilding());
        SamplePage.Register(world, "plaque_complete", static player => Collect(player, 5), static () => City.StatueBuildingsView[0].OnTapBuilding());
        SamplePage.Register(world, Interiors.NameOf(BuildingType.STATUE_SQUARE), static player => Place(player), static () => City.GetBuildingViewByType(BuildingType.STATUE_SQUARE)!.OnTapBuilding());
        SamplePage.Register(world, DecorationPages.Congratulation, static player => Collect(player, 5), static () =>
        {
            var collections = Containers.Get<RuntimeCollectionsScriptable>().CurrentData;
            collections.SetSelectedCollection(Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById("lost_temple")!, collections.collectionsSaveData[0]);
            Send(new TriggerOpenPopup(DecorationPages.Congratulation));
        });
        SamplePage.Register(world, "statue_unveiled", static player => Place(player), static () => Show(static square => square.EditSquareStatue("analog_age", null)));
        SamplePage.Register(world, "statue_recast", static player => Place(player), static () => Show(static square => square.squareStatueModel!.Recast(StatuesLevel.GOLD)));
        foreach (var town in (ReadOnlySpan<string>)["winter", "autumn", "lantern"])
            foreach (var isNear in (ReadOnlySpan<bool>)[true, false])
            {
                var (look, near) = (town, isNear);
                SamplePage.Register(world, $"town_{look}{(near ? "" : "_far")}", static player => SampleCity.Grow(player.playerCity, 45), () =>
                {
                    var skins = World.Current.Scenes.Find<CitySkinSystem>()!;
                    skins.EditSkinCity($"skin_{look}_town");
                    Send(new TriggerChangePage(CityPages.Transition));
                    if (!near)
                        skins.ShowCityCamera();
                });
            }
        SamplePage.Register(world, "town_painter", static player => (player.playerStatus.level, player.playerWallet.sc, player.playerWallet.socialCoin) = (30, 5_000_000, 640), static () => Paint("skin_lantern_town").Forget());
        RegisterSkins(world, CityPages.Skins, "player_house_path");
        RegisterSkins(world, "skins_castle", "player_house_path", "skin_little_castle");
        RegisterSkins(world, "skins_gallery", "gallery_path", "skin_observatory");
        SamplePage.Register(world, "statue_shelf", static player => Place(player), static () => Shelf().Forget());
    }

    /// <param name="skin">Is tried on.</param>
    static void RegisterSkins(World world, string name, string path, string? skin = null) => SamplePage.Register(world, name, path, BuildingStatus.NORMAL, () => Try(skin).Forget(), static (player, _) =>
    {
        (player.playerStatus.level, player.playerWallet.sc, player.playerWallet.socialCoin) = (30, 5_000_000, 400);
        player.playerSkins.unlocked = [new() { skinConfigId = "skin_harbour_house" }, new() { skinConfigId = "skin_rose_garden" }, new() { skinConfigId = "skin_pool" }];
    });

    static async Task Try(string? skin)
    {
        PlayerPrefs.SetString("first_time_house_skins", "seen");
        CityPages.Open(CityPages.Skins);
        await Wait.Milliseconds(900);
        if (skin is not null)
            World.Current.Scenes.Find<SkinsMenu>()!.PreviewSkin(skin);
    }

    static async Task Paint(string look)
    {
        PlayerPrefs.SetString("first_time_town_skins", "seen");
        World.Current.Scenes.Find<TownPainter>()!.OnTapInteractableObj();
        await Wait.Milliseconds(900);
        World.Current.Scenes.FindAll<SkinsMenu>().Find(static menu => menu.SkinType == SkinType.CITY)!.PreviewSkin(look);
    }

    static void Show(Action<SquareStatueBuildingView> scene)
    {
        Send(new TriggerChangePage(CityPages.Transition));
        var square = (SquareStatueBuildingView)City.GetBuildingViewByType(BuildingType.STATUE_SQUARE)!;
        Send(new TriggerChangeSecondaryVirtualCamera(square.modelComponent!.buildingCamera, () => scene(square), 0.1f, new(0.5f)));
    }

    static async Task Shelf()
    {
        City.GetBuildingViewByType(BuildingType.STATUE_SQUARE)!.OnTapBuilding();
        await Wait.Milliseconds(600);
        World.Current.Scenes.Find<SquareStatueBuildingMenu>()!.OnClickEditStatue();
    }

    static void Collect(PlayerData player, int placed)
    {
        var collections = Containers.Get<RuntimeCollectionsScriptable>().CurrentData;
        collections.collectionsSaveData.Clear();
        foreach (var statue in player.playerCity.statuesData)
        {
            var save = new CollectionSaveData { collectionId = statue.statueConfigId, placedItemsSlot = [.. new[] { 1, 3, 5, 2, 4 }.Take(placed)], timesCompleted = placed == 5 ? 1 : 0 };
            RuntimeCollectionScriptableData.Link(save);
            collections.collectionsSaveData.Add(save);
            statue.cityBuildingStatus = placed == 5 ? BuildingStatus.NORMAL : BuildingStatus.BROKEN;
        }
    }

    static void Place(PlayerData player)
    {
        Collect(player, 2);
        var collections = Containers.Get<RuntimeCollectionsScriptable>().CurrentData;
        foreach (var (statue, times) in new[] { ("garage_band", 1), ("nursery_heroes", 2), ("analog_age", 3), ("summer_break", 1) })
        {
            var save = new CollectionSaveData { collectionId = statue, timesCompleted = times };
            RuntimeCollectionScriptableData.Link(save);
            collections.collectionsSaveData.Add(save);
        }
        var square = player.playerCity.buildingsData.Find(static one => one.buildingType == BuildingType.STATUE_SQUARE)!;
        (square.cityBuildingStatus, square.endDateTime) = (BuildingStatus.NORMAL, GameTimeController.GetServerCurrentTime().AddHours(2));
        player.playerCity.statueSquareData = [new() { placementBuildingId = square.playerBuildingId, statueConfigId = "nursery_heroes", level = 2 }];
        SampleCity.Link(player.playerCity);
    }
}
