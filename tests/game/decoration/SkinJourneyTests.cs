using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Tests buying skins and applying them to the house, to rooms and to the city.</summary>
public sealed class SkinJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    BuildingView PlayerHouse => City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE)!;

    string ShownSkins => string.Join(' ',
        PlayerHouse.modelComponent!.customizationModelComponent!.customizableArea
            .Select(static area => area.customizedSkin.NullIfDestroyed()?.ModelName ?? "-"));

    SkinsMenu OpenSkinsMenu()
    {
        foreach (var menu in (string[])["house", "room", "town"])
            PlayerPrefs.SetString($"first_time_{menu}_skins", "seen");
        City.SetSelectedBuilding(PlayerHouse, true);
        CityPages.OpenPage(CityPages.BuildingSkins);
        RunUntil(static () => Pages.currentPage == CityPages.BuildingSkins
            && World.Current.Scenes.Find<SkinsMenu>() is { selectedTabId: SkinSubType.MAIN_BUILDING });
        RunSeconds(1);
        return World.Scenes.Find<SkinsMenu>()!;
    }

    void PreviewSkin(SkinsMenu menu, SkinSubType placement, string? skinId)
    {
        WaitForTask(menu.GoToTab(placement, goFirstTab: false));
        RunSteps(20);
        menu.PreviewSkin(skinId);
        RunSeconds(1);
    }

    void BuyPreviewedSkin(SkinsMenu menu)
    {
        Press(menu.buyButton.costButton.buttonUI.button!);
        RunUntil(() => !menu.buyButtonGroup.IsActiveSelf);
        RunSeconds(1);
    }

    string[] AppliedSkinsOnServer =>
        [.. ServerPlayer.playerSkins.applied.SelectMany(static kind => kind.placement).Select(static place => place.usedSkins[0].skinConfigId).Order()];

    [Fact]
    public void House_keeps_applied_skins_but_not_previewed_or_refused_ones()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerWallet.socialCoin = 0;
        Assert.Equal("skin_harbour_house - skin_rose_garden -", ShownSkins);
        var menu = OpenSkinsMenu();
        var coins = Player.playerWallet.Coins;
        PreviewSkin(menu, SkinSubType.BACKYARD, "skin_pool");
        Assert.EndsWith("skin_pool", ShownSkins);
        BuyPreviewedSkin(menu);
        Assert.Equal(coins - 400_000, Player.playerWallet.Coins);
        Assert.Equal(coins - 400_000, ServerPlayer.playerWallet.Coins);

        // Applies an owned skin and removes another one while the server refuses both. The house must then look as before.
        RunWithRefusal("-skin", () =>
        {
            PreviewSkin(menu, SkinSubType.GARAGE, "skin_tile_garage");
            PreviewSkin(menu, SkinSubType.GARDEN, null);
            RunSeconds(4);
        });
        Assert.False(Pages.HasPopupOpen, "two refused skin changes must share one popup");
        Assert.Equal("skin_harbour_house - skin_rose_garden skin_pool", ShownSkins);

        // removes a skin and leaves the menu, before the server refuses the change
        RunWithRefusal("-skin", () =>
        {
            PreviewSkin(menu, SkinSubType.GARDEN, null);
            GoBack();
        });
        RunUntil(static () => IsCityIdle);
        Assert.Equal("skin_harbour_house - skin_rose_garden skin_pool", ShownSkins);
        OpenSkinsMenu();
        PreviewSkin(menu, SkinSubType.GARAGE, null);
        PreviewSkin(menu, SkinSubType.GARAGE, "skin_tile_garage");
        PreviewSkin(menu, SkinSubType.GARDEN, null);
        PreviewSkin(menu, SkinSubType.MAIN_BUILDING, "skin_little_castle");
        Assert.Equal("skin_little_castle skin_tile_garage - skin_pool", ShownSkins);
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
        Assert.Equal("skin_harbour_house skin_tile_garage - skin_pool", ShownSkins);
        Assert.Equal(["skin_harbour_house", "skin_pool", "skin_tile_garage"], AppliedSkinsOnServer);

        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        RunSeconds(1);
        Assert.Equal("skin_harbour_house skin_tile_garage - skin_pool", ShownSkins);

        // restarts the game while the menu is open; the change must already be saved
        PreviewSkin(OpenSkinsMenu(), SkinSubType.MAIN_BUILDING, null);
        RunSeconds(1.5f);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityIsIdle();
        RunSeconds(1);
        Assert.Equal("- skin_tile_garage - skin_pool", ShownSkins);
    }

    [Fact]
    public void Previewed_city_skin_disappears_on_leaving_unless_it_was_bought()
    {
        StartGame();
        WaitForCityAndClosePopups();
        PlayerPrefs.SetString("first_time_town_skins", "seen");
        World.Scenes.Find<TownPainterCharacter>()!.OnTapInteractableObj();
        WaitForPage(CityPages.BuildMenu);
        var town = World.Scenes.Find<CitySkinSystem>()!;
        RunUntil(static () => World.Current.Scenes.FindAll<SkinsMenu>().Exists(static menu => menu.selectedTabId == SkinSubType.MAIN_CITY));
        RunSeconds(1);
        var menu = World.Scenes.FindAll<SkinsMenu>().Find(static menu => menu.SkinType == SkinType.CITY)!;
        menu.PreviewSkin("skin_autumn_town");
        RunSeconds(1);
        Assert.Equal("skin_autumn_town", town.shownSkinId);
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
        Assert.Equal("", town.shownSkinId);

        World.Scenes.Find<TownPainterCharacter>()!.OnTapInteractableObj();
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1.5f);
        menu.PreviewSkin("skin_autumn_town");
        RunSeconds(1);
        BuyPreviewedSkin(menu);
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Equal("skin_autumn_town", town.shownSkinId);
        Assert.Contains("skin_autumn_town", AppliedSkinsOnServer);
    }

    [Fact]
    public void Changing_the_language_removes_previewed_skins()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var looks = ShownSkins;
        PreviewSkin(OpenSkinsMenu(), SkinSubType.MAIN_BUILDING, "skin_little_castle");
        Assert.NotEqual(looks, ShownSkins);
        ChangeLanguage();
        RunSeconds(1);
        Assert.Equal(looks, ShownSkins);
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunUntil(() => World.Scenes.FindAll<BuildingPainters>().Count == 0);

        World.Scenes.Find<TownPainterCharacter>()!.OnTapInteractableObj();
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1.5f);
        World.Scenes.FindAll<SkinsMenu>().Find(static menu => menu.SkinType == SkinType.CITY)!.PreviewSkin("skin_autumn_town");
        RunSeconds(1);
        ChangeLanguage();
        RunSeconds(1);
        Assert.Equal("", World.Scenes.Find<CitySkinSystem>()!.shownSkinId);
    }

    [Fact]
    public void Camera_returns_from_the_city_skins_menu_after_a_language_change()
    {
        StartGame();
        WaitForCityAndClosePopups();
        PlayerPrefs.SetString("first_time_town_skins", "seen");
        City.SetSelectedLot(City.LotsView[0]);
        CityPages.OpenPage(CityPages.BuildMenu);
        WaitForPage(CityPages.BuildMenu);
        World.Scenes.FindAll<BuildingTabButton>().Find(static tab => tab.GetMenuType() == BuildingCategoryType.CITY_SKIN)!.OnClick();
        RunSeconds(1.5f);
        var townCamera = World.Scenes.Find<CitySkinSystem>()!.cityCamera;
        Assert.Same(townCamera, World.Cameras.ActiveCamera);
        ChangeLanguage();
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.NotSame(townCamera, World.Cameras.ActiveCamera);
    }

    [Fact]
    public void Owned_skin_selected_just_before_a_language_change_is_still_applied()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = OpenSkinsMenu();
        WaitForTask(menu.GoToTab(SkinSubType.GARAGE, goFirstTab: false));
        RunSteps(20);
        menu.PreviewSkin("skin_tile_garage");
        ChangeLanguage();
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.Contains("skin_tile_garage", AppliedSkinsOnServer);
    }

    [Fact]
    public void New_skins_show_a_badge_until_the_player_has_seen_them()
    {
        StartGame();
        WaitForCityAndClosePopups();
        PlayerPrefs.SetString("first_time_town_skins", "seen");
        PlayerPrefs.SetObject<List<string>>(SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, []);
        HelperCity.GoToBuilding(PlayerHouse.GetPlayerBuildingId()!);
        WaitForPage(CityPages.BuildingRadialMenu);
        Assert.True(World.Scenes.FindObject("customise")!.Find("badge")!.IsActiveInHierarchy);
        GoBack();
        RunUntil(static () => IsCityIdle);
        foreach (var isNew in (bool[])[true, false])
        {
            City.SetSelectedLot(City.LotsView[0]);
            Send(new TriggerChangePage(CityPages.BuildMenu));
            WaitForPage(CityPages.BuildMenu);
            var town = World.Scenes.FindAll<BuildingTabButton>().Find(static tab => tab.GetMenuType() == BuildingCategoryType.CITY_SKIN)!;
            Assert.Equal(isNew, town.CheckActiveNotice());
            town.OnClick();
            RunSeconds(1.5f);
            GoBack();
            RunUntil(static () => IsCityIdle);
        }
    }

    [Fact]
    public void Skin_is_paid_once_if_the_server_restarts_during_the_purchase()
    {
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerWallet.Gems = 100;
            state.playerWallet.socialCoin = 600;
            state.playerWallet.busTicket = 1;
            state.playerSkins.unlocked.RemoveAll(static skin => skin.skinConfigId == "skin_tile_garage");
        });
        var menu = OpenSkinsMenu();
        PreviewSkin(menu, SkinSubType.GARAGE, "skin_tile_garage");
        BuyPreviewedSkin(menu);
        PreviewSkin(menu, SkinSubType.BACKYARD, "skin_tree_house");
        Assert.True(menu.socialCoinsText.Object.IsActiveInHierarchy);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        Press(menu.buyButton.costButton.buttonUI.button!);
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RestartServer();
        RunUntil(() => !menu.buyButtonGroup.IsActiveSelf);
        RunSeconds(1);
        Assert.Equal(10, ServerPlayer.playerWallet.Gems);
        Assert.Equal(350, Player.playerWallet.socialCoin);
        Assert.Equal(350, ServerPlayer.playerWallet.socialCoin);
        GoBack();
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
        var looks = ShownSkins;
        Assert.EndsWith("skin_tile_garage skin_rose_garden skin_tree_house", looks);

        VisitOtherCity();
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);
        RunSeconds(1);
        Assert.Equal(looks, ShownSkins);
    }
}
