using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Tests buying skins and applying them to the house, to rooms and to the city.</summary>
public sealed class SkinJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    const string HarbourHouse = "skin_harbour_house", LittleCastle = "skin_little_castle", TileGarage = "skin_tile_garage",
        RoseGarden = "skin_rose_garden", Pool = "skin_pool", TreeHouse = "skin_tree_house", AutumnTown = "skin_autumn_town";

    /// <summary>Stands for a part of the house without a skin.</summary>
    const string BasicLook = "-";

    /// <summary>The paths of all requests that change skins contain this text.</summary>
    const string SkinRequests = "-skin";

    BuildingView PlayerHouse => City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE)!;

    /// <summary>The skins that the house shows now: its main building, garage, garden and backyard, with a dash for the basic look.</summary>
    string ShownSkins
    {
        get
        {
            var areas = PlayerHouse.modelComponent!.customizationModelComponent!.customizableArea;
            return string.Join(' ', areas.Select(static area => area.customizedSkin.NullIfDestroyed()?.ModelName ?? BasicLook));
        }
    }

    void AssertHouseShows(string mainBuilding, string garage, string garden, string backyard) =>
        Assert.Equal($"{mainBuilding} {garage} {garden} {backyard}", ShownSkins);

    string[] AppliedSkinsOnServer
    {
        get
        {
            var places = ServerPlayer.playerSkins.applied.SelectMany(static kind => kind.placement);
            return [.. places.Select(static place => place.usedSkins[0].skinConfigId).Order()];
        }
    }

    /// <summary>Prevents that the menus of skins open their help popups, which normally appear at the first visit.</summary>
    internal static void SkipSkinHelp()
    {
        foreach (var menuName in (string[])["house", "room", "town"])
            PlayerPrefs.SetString(SkinsMenu.GetHelpSeenKey(menuName), "seen");
    }

    /// <summary>Opens the menu with the skins of the player's house.</summary>
    SkinsMenu OpenSkinsMenu()
    {
        SkipSkinHelp();
        City.SetSelectedBuilding(PlayerHouse, changeCityStatus: true);
        CityPages.OpenPage(CityPages.BuildingSkins);
        RunUntil(() => Pages.currentPage == CityPages.BuildingSkins && IsFirstTabOpen());
        RunSeconds(1);
        return World.Scenes.Find<SkinsMenu>()!;

        // the menu opens its first tab, with the skins of the main building, when it has loaded
        bool IsFirstTabOpen() => World.Scenes.Find<SkinsMenu>() is { selectedTabId: SkinSubType.MAIN_BUILDING };
    }

    /// <summary>Selects a skin for one part of the house. It is applied if the player owns it, and only previewed otherwise.</summary>
    /// <param name="skinId">Null selects the basic look.</param>
    void SelectSkin(SkinsMenu menu, SkinSubType placement, string? skinId)
    {
        WaitForTask(menu.GoToTab(placement, goFirstTab: false));
        RunSteps(20);
        menu.PreviewSkin(skinId);
        RunSeconds(1);
    }

    void BuySelectedSkin(SkinsMenu menu)
    {
        Press(menu.buyButton.costButton.buttonUI.button!);
        WaitForEndOfPurchase(menu);
    }

    void WaitForEndOfPurchase(SkinsMenu menu)
    {
        RunUntil(() => !menu.buyButtonGroup.IsActiveSelf);
        RunSeconds(1);
    }

    /// <summary>Opens the skins of the whole city by a tap on the painter in the city.</summary>
    void TapPainterInCity()
    {
        World.Scenes.Find<CityPainterCharacter>()!.OnTapInteractableObj();
        WaitForPage(CityPages.BuildMenu);
    }

    SkinsMenu CitySkinsMenu => World.Scenes.FindAll<SkinsMenu>().Find(static menu => menu.SkinType == SkinType.CITY)!;

    BuildingTabButton CitySkinsTab =>
        World.Scenes.FindAll<BuildingTabButton>().Find(static tab => tab.GetMenuType() == BuildingCategoryType.CITY_SKIN)!;

    string ShownCitySkin => World.Scenes.Find<CitySkinSystem>()!.shownSkinId;

    void RestartGame()
    {
        ReopenGame();
        RunUntilCityIsIdle();
        RunSeconds(1);
    }

    [Fact]
    public void House_keeps_applied_skins_but_not_previewed_or_refused_ones()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerWallet.socialCoin = 0; // only skins with other prices can be bought
        AssertHouseShows(HarbourHouse, garage: BasicLook, garden: RoseGarden, backyard: BasicLook);

        // buys a pool for the backyard, which must also be applied
        const int poolPrice = 400_000;
        var menu = OpenSkinsMenu();
        var coinsBefore = Player.playerWallet.Coins;
        SelectSkin(menu, SkinSubType.BACKYARD, Pool);
        AssertHouseShows(HarbourHouse, garage: BasicLook, garden: RoseGarden, backyard: Pool);
        BuySelectedSkin(menu);
        Assert.Equal(coinsBefore - poolPrice, Player.playerWallet.Coins);
        Assert.Equal(coinsBefore - poolPrice, ServerPlayer.playerWallet.Coins);

        // the server refuses two changes, so the house must look as before
        RunWithRefusal(SkinRequests, () =>
        {
            SelectSkin(menu, SkinSubType.GARAGE, TileGarage);
            SelectSkin(menu, SkinSubType.GARDEN, skinId: null);
            RunSeconds(4);
        });
        Assert.False(Pages.HasPopupOpen, "two refused skin changes must share one popup");
        AssertHouseShows(HarbourHouse, garage: BasicLook, garden: RoseGarden, backyard: Pool);

        // the player leaves the menu before the server refuses a change, so the house must look as before again
        RunWithRefusal(SkinRequests, () =>
        {
            SelectSkin(menu, SkinSubType.GARDEN, skinId: null);
            GoBack();
        });
        RunUntil(static () => IsCityIdle);
        AssertHouseShows(HarbourHouse, garage: BasicLook, garden: RoseGarden, backyard: Pool);

        // changes the garage and the garden, and selects a castle that the player doesn't own
        OpenSkinsMenu();
        SelectSkin(menu, SkinSubType.GARAGE, skinId: null);
        SelectSkin(menu, SkinSubType.GARAGE, TileGarage);
        SelectSkin(menu, SkinSubType.GARDEN, skinId: null);
        SelectSkin(menu, SkinSubType.MAIN_BUILDING, LittleCastle);
        AssertHouseShows(LittleCastle, garage: TileGarage, garden: BasicLook, backyard: Pool);

        // when the player leaves the menu, only the castle must disappear
        GoBackToCity();
        RunSeconds(1);
        AssertHouseShows(HarbourHouse, garage: TileGarage, garden: BasicLook, backyard: Pool);
        Assert.Equal([HarbourHouse, Pool, TileGarage], AppliedSkinsOnServer);
        RestartGame();
        AssertHouseShows(HarbourHouse, garage: TileGarage, garden: BasicLook, backyard: Pool);

        // a change must already be saved if the game restarts while the menu is open
        SelectSkin(OpenSkinsMenu(), SkinSubType.MAIN_BUILDING, skinId: null);
        RunSeconds(1.5f);
        RestartGame();
        AssertHouseShows(BasicLook, garage: TileGarage, garden: BasicLook, backyard: Pool);
    }

    [Fact]
    public void Previewed_city_skin_disappears_on_leaving_unless_it_was_bought()
    {
        StartGame();
        WaitForCityAndClosePopups();
        SkipSkinHelp();

        // opens the skins of the city, and waits until their tab has loaded
        TapPainterInCity();
        RunUntil(static () => World.Current.Scenes.FindAll<SkinsMenu>().Exists(static menu => menu.selectedTabId == SkinSubType.MAIN_CITY));
        RunSeconds(1);

        // the player leaves without buying the skin, so it must disappear
        CitySkinsMenu.PreviewSkin(AutumnTown);
        RunSeconds(1);
        Assert.Equal(AutumnTown, ShownCitySkin);
        GoBackToCity();
        RunSeconds(1);
        Assert.Equal("", ShownCitySkin);

        // the player buys the skin before leaving, so it must stay
        TapPainterInCity();
        RunSeconds(1.5f);
        CitySkinsMenu.PreviewSkin(AutumnTown);
        RunSeconds(1);
        BuySelectedSkin(CitySkinsMenu);
        GoBackToCity();
        Assert.Equal(AutumnTown, ShownCitySkin);
        Assert.Contains(AutumnTown, AppliedSkinsOnServer);
    }

    [Fact]
    public void Changing_the_language_removes_previewed_skins()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // previews a skin of the house that the player doesn't own
        var skinsBefore = ShownSkins;
        SelectSkin(OpenSkinsMenu(), SkinSubType.MAIN_BUILDING, LittleCastle);
        Assert.NotEqual(skinsBefore, ShownSkins);
        ChangeLanguage();
        RunSeconds(1);
        Assert.Equal(skinsBefore, ShownSkins);

        // returns to the city, and waits until the painters have left the house
        GoBackToCity();
        RunUntil(() => World.Scenes.FindAll<BuildingPainters>().Count == 0);

        // previews a skin of the whole city, which has none
        TapPainterInCity();
        RunSeconds(1.5f);
        CitySkinsMenu.PreviewSkin(AutumnTown);
        RunSeconds(1);
        ChangeLanguage();
        RunSeconds(1);
        Assert.Equal("", ShownCitySkin);
    }

    [Fact]
    public void Camera_returns_from_the_city_skins_menu_after_a_language_change()
    {
        StartGame();
        WaitForCityAndClosePopups();
        SkipSkinHelp();

        // the tab with the skins of the city must show the whole city from above
        OpenBuildMenuOnFirstLot();
        CitySkinsTab.OnClick();
        RunSeconds(1.5f);
        var cameraAboveCity = World.Scenes.Find<CitySkinSystem>()!.cityCamera;
        Assert.Same(cameraAboveCity, World.Cameras.ActiveCamera);

        // when the player has changed the language and returned to the city, the usual camera must be active again
        ChangeLanguage();
        GoBackToCity();
        Assert.NotSame(cameraAboveCity, World.Cameras.ActiveCamera);
    }

    /// <summary>Opens the menu for building on a lot. It also has a tab with the skins of the city.</summary>
    void OpenBuildMenuOnFirstLot()
    {
        City.SetSelectedLot(City.LotsView[0]);
        CityPages.OpenPage(CityPages.BuildMenu);
        WaitForPage(CityPages.BuildMenu);
    }

    [Fact]
    public void Owned_skin_selected_just_before_a_language_change_is_still_applied()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var menu = OpenSkinsMenu();
        WaitForTask(menu.GoToTab(SkinSubType.GARAGE, goFirstTab: false));
        RunSteps(20);

        // the player owns this skin, so the menu also applies it; the language changes before this is finished
        menu.PreviewSkin(TileGarage);
        ChangeLanguage();
        GoBackToCity();
        Assert.Contains(TileGarage, AppliedSkinsOnServer);
    }

    [Fact]
    public void New_skins_show_a_badge_until_the_player_has_seen_them()
    {
        StartGame();
        WaitForCityAndClosePopups();
        SkipSkinHelp();

        // empties the list of skins that the player has already seen
        PlayerPrefs.SetObject<List<string>>(SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, []);

        // the button that leads to the skins of the house must have a badge
        HelperCity.GoToBuilding(PlayerHouse.GetPlayerBuildingId()!);
        WaitForPage(CityPages.BuildingRadialMenu);
        var skinsButton = World.Scenes.FindObject("customise")!;
        Assert.True(skinsButton.Find("badge")!.IsActiveInHierarchy);
        GoBackToCity();

        // the tab with the skins of the city must have a badge only at the first visit
        VisitCitySkinsTab(expectsBadge: true);
        VisitCitySkinsTab(expectsBadge: false);
    }

    /// <summary>Opens the tab with the skins of the city, and returns to the city.</summary>
    /// <param name="expectsBadge">Whether the tab must have a badge before it is opened.</param>
    void VisitCitySkinsTab(bool expectsBadge)
    {
        OpenBuildMenuOnFirstLot();
        var hasBadge = CitySkinsTab.CheckActiveNotice();
        Assert.Equal(expectsBadge, hasBadge);

        CitySkinsTab.OnClick();
        RunSeconds(1.5f);
        GoBackToCity();
    }

    /// <summary>Buys the selected skin. The server receives the request, but restarts before it can respond.</summary>
    void BuySelectedSkinDuringServerRestart(SkinsMenu menu)
    {
        FailNextRequests(count: 1);
        Press(menu.buyButton.costButton.buttonUI.button!);
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RestartServer();
        WaitForEndOfPurchase(menu);
    }

    [Fact]
    public void Skin_is_paid_once_if_the_server_restarts_during_the_purchase()
    {
        const int initialGems = 100, initialSocialCoins = 600;
        StartInCityWith(static state =>
        {
            state.playerStatus.level = 12;
            state.playerWallet.Gems = initialGems;
            state.playerWallet.socialCoin = initialSocialCoins;
            state.playerWallet.busTicket = 1; // for the visit to another city
            state.playerSkins.unlocked.RemoveAll(static skin => skin.skinConfigId == TileGarage);
        });

        // buys a skin for gems, and another one for social coins, during whose purchase the server restarts
        const int garagePriceInGems = 90, treeHousePriceInSocialCoins = 250;
        var menu = OpenSkinsMenu();
        SelectSkin(menu, SkinSubType.GARAGE, TileGarage);
        BuySelectedSkin(menu);
        SelectSkin(menu, SkinSubType.BACKYARD, TreeHouse);
        Assert.True(menu.socialCoinsText.Object.IsActiveInHierarchy);
        BuySelectedSkinDuringServerRestart(menu);

        // both must have been paid once
        Assert.Equal(initialGems - garagePriceInGems, ServerPlayer.playerWallet.Gems);
        Assert.Equal(initialSocialCoins - treeHousePriceInSocialCoins, Player.playerWallet.socialCoin);
        Assert.Equal(initialSocialCoins - treeHousePriceInSocialCoins, ServerPlayer.playerWallet.socialCoin);

        // the house must show both new skins
        GoBackToCity();
        RunSeconds(1);
        var skinsBeforeVisit = ShownSkins;
        Assert.EndsWith($"{TileGarage} {RoseGarden} {TreeHouse}", skinsBeforeVisit);

        // the house must still have its skins after a visit to another player's city
        VisitOtherCity();
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);
        RunSeconds(1);
        Assert.Equal(skinsBeforeVisit, ShownSkins);
    }
}
