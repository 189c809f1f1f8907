using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Tests buying skins and applying them to the house, to rooms and to the city.</summary>
public sealed class SkinJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    const string BasicLook = "-";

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

    /// <summary>Selects a skin for one part of the house. It is also applied if the player owns it. Null selects the basic look.</summary>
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

    /// <summary>Opens the skins of the whole city by a tap on the painter in the city.</summary>
    void TapPainterInCity()
    {
        World.Scenes.Find<TownPainterCharacter>()!.OnTapInteractableObj();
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
        Player.playerWallet.socialCoin = 0;

        // the text names the skins of the main building, the garage, the garden and the backyard, with "-" for the basic look
        // only the main building and the garden have a skin at first
        Assert.Equal("skin_harbour_house - skin_rose_garden -", ShownSkins);

        // buys a skin for the backyard, which must also be applied
        const int skinPrice = 400_000;
        var menu = OpenSkinsMenu();
        var coinsBefore = Player.playerWallet.Coins;
        PreviewSkin(menu, SkinSubType.BACKYARD, "skin_pool");
        Assert.EndsWith("skin_pool", ShownSkins);
        BuyPreviewedSkin(menu);
        Assert.Equal(coinsBefore - skinPrice, Player.playerWallet.Coins);
        Assert.Equal(coinsBefore - skinPrice, ServerPlayer.playerWallet.Coins);

        // applies an owned skin and removes another one, while the server refuses all requests whose path contains "-skin"
        // the house must then look as before
        RunWithRefusal("-skin", () =>
        {
            PreviewSkin(menu, SkinSubType.GARAGE, "skin_tile_garage");
            PreviewSkin(menu, SkinSubType.GARDEN, skinId: null);
            RunSeconds(4);
        });
        Assert.False(Pages.HasPopupOpen, "two refused skin changes must share one popup");
        Assert.Equal("skin_harbour_house - skin_rose_garden skin_pool", ShownSkins);

        // removes a skin and leaves the menu, before the server refuses the change
        RunWithRefusal("-skin", () =>
        {
            PreviewSkin(menu, SkinSubType.GARDEN, skinId: null);
            GoBack();
        });
        RunUntil(static () => IsCityIdle);
        Assert.Equal("skin_harbour_house - skin_rose_garden skin_pool", ShownSkins);

        // selects the tiles for the garage, the basic look for the garden, and a castle that the player doesn't own
        OpenSkinsMenu();
        PreviewSkin(menu, SkinSubType.GARAGE, skinId: null);
        PreviewSkin(menu, SkinSubType.GARAGE, "skin_tile_garage");
        PreviewSkin(menu, SkinSubType.GARDEN, skinId: null);
        PreviewSkin(menu, SkinSubType.MAIN_BUILDING, "skin_little_castle");
        Assert.Equal("skin_little_castle skin_tile_garage - skin_pool", ShownSkins);

        // when the player leaves the menu, only the castle must disappear
        GoBackToCity();
        RunSeconds(1);
        Assert.Equal("skin_harbour_house skin_tile_garage - skin_pool", ShownSkins);
        Assert.Equal(["skin_harbour_house", "skin_pool", "skin_tile_garage"], AppliedSkinsOnServer);

        RestartGame();
        Assert.Equal("skin_harbour_house skin_tile_garage - skin_pool", ShownSkins);

        // removes the skin of the main building, and restarts the game while the menu is open. The change must already be saved
        PreviewSkin(OpenSkinsMenu(), SkinSubType.MAIN_BUILDING, skinId: null);
        RunSeconds(1.5f);
        RestartGame();
        Assert.Equal("- skin_tile_garage - skin_pool", ShownSkins);
    }

    [Fact]
    public void Previewed_city_skin_disappears_on_leaving_unless_it_was_bought()
    {
        StartGame();
        WaitForCityAndClosePopups();
        SkipSkinHelp();

        // opens the skins of the city, and waits until their tab has loaded
        const string skinId = "skin_autumn_town";
        TapPainterInCity();
        RunUntil(static () => World.Current.Scenes.FindAll<SkinsMenu>().Exists(static menu => menu.selectedTabId == SkinSubType.MAIN_CITY));
        RunSeconds(1);

        // the player leaves without buying the skin, so it must disappear
        CitySkinsMenu.PreviewSkin(skinId);
        RunSeconds(1);
        Assert.Equal(skinId, ShownCitySkin);
        GoBackToCity();
        RunSeconds(1);
        Assert.Equal("", ShownCitySkin);

        // the player buys the skin before leaving, so it must stay
        TapPainterInCity();
        RunSeconds(1.5f);
        CitySkinsMenu.PreviewSkin(skinId);
        RunSeconds(1);
        BuyPreviewedSkin(CitySkinsMenu);
        GoBackToCity();
        Assert.Equal(skinId, ShownCitySkin);
        Assert.Contains(skinId, AppliedSkinsOnServer);
    }

    [Fact]
    public void Changing_the_language_removes_previewed_skins()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // previews a skin of the house that the player doesn't own
        var skinsBefore = ShownSkins;
        PreviewSkin(OpenSkinsMenu(), SkinSubType.MAIN_BUILDING, "skin_little_castle");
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
        CitySkinsMenu.PreviewSkin("skin_autumn_town");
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
        menu.PreviewSkin("skin_tile_garage");
        ChangeLanguage();
        GoBackToCity();
        Assert.Contains("skin_tile_garage", AppliedSkinsOnServer);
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
            state.playerSkins.unlocked.RemoveAll(static skin => skin.skinConfigId == "skin_tile_garage");
        });

        // a normal purchase for gems
        const int garagePriceInGems = 90;
        var menu = OpenSkinsMenu();
        PreviewSkin(menu, SkinSubType.GARAGE, "skin_tile_garage");
        BuyPreviewedSkin(menu);

        // a purchase for social coins, during which the server restarts
        const int treeHousePriceInSocialCoins = 250;
        PreviewSkin(menu, SkinSubType.BACKYARD, "skin_tree_house");
        Assert.True(menu.socialCoinsText.Object.IsActiveInHierarchy);
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        Press(menu.buyButton.costButton.buttonUI.button!);
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RestartServer();
        RunUntil(() => !menu.buyButtonGroup.IsActiveSelf);
        RunSeconds(1);
        Assert.Equal(initialGems - garagePriceInGems, ServerPlayer.playerWallet.Gems);
        Assert.Equal(initialSocialCoins - treeHousePriceInSocialCoins, Player.playerWallet.socialCoin);
        Assert.Equal(initialSocialCoins - treeHousePriceInSocialCoins, ServerPlayer.playerWallet.socialCoin);

        // the house shows both new skins
        GoBackToCity();
        RunSeconds(1);
        var skinsBeforeVisit = ShownSkins;
        Assert.EndsWith("skin_tile_garage skin_rose_garden skin_tree_house", skinsBeforeVisit);

        // the house must still have its skins after a visit to another player's city
        VisitOtherCity();
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityIdle);
        RunSeconds(1);
        Assert.Equal(skinsBeforeVisit, ShownSkins);
    }
}
