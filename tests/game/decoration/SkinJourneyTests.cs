using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Tests buying skins and applying them to the house, to rooms and to the city.</summary>
public sealed class SkinJourneyTests() : CityGameTest(SampleProgress.Full)
{
    BuildingView House => City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE)!;

    string Looks => string.Join(' ',
        House.modelComponent!.customizationModelComponent!.customizableArea.Select(static area => area.customizedSkin.OrNull()?.ModelName ?? "-"));

    SkinsMenu Open()
    {
        foreach (var menu in (string[])["house", "room", "town"])
            PlayerPrefs.SetString($"first_time_{menu}_skins", "seen");
        City.SetSelectedBuilding(House, true);
        CityPages.Open(CityPages.Skins);
        RunUntil(static () => Pages.currentPage == CityPages.Skins && World.Current.Scenes.Find<SkinsMenu>() is { selectedTabId: SkinSubType.MAIN_BUILDING });
        RunSteps(60);
        return World.Scenes.Find<SkinsMenu>()!;
    }

    void Choose(SkinsMenu menu, SkinSubType placement, string? skinId)
    {
        Run(menu.GoToTab(placement, goFirstTab: false));
        RunSteps(20);
        menu.PreviewSkin(skinId);
        RunSteps(60);
    }

    void Buy(SkinsMenu menu)
    {
        Press(menu.buyButton.costButton.buttonUI.button!);
        RunUntil(() => !menu.buyButtonGroup.ActiveSelf);
        RunSteps(60);
    }

    string[] WornOnServer =>
        [.. ServerPlayer.playerSkins.applied.SelectMany(static kind => kind.placement).Select(static place => place.usedSkins[0].skinConfigId).Order()];

    [Fact]
    public void A_house_keeps_what_was_bought_or_owned_and_nothing_that_was_only_tried()
    {
        Start();
        WaitForCityAndClosePopups();
        Player.playerWallet.socialCoin = 0;
        Assert.Equal("skin_harbour_house - skin_rose_garden -", Looks);
        var (menu, coins) = (Open(), Player.playerWallet.sc);
        Choose(menu, SkinSubType.BACKYARD, "skin_pool");
        Assert.EndsWith("skin_pool", Looks);
        Buy(menu);
        Assert.Equal((coins - 400_000, coins - 400_000), (Player.playerWallet.sc, ServerPlayer.playerWallet.sc));
        // Applies an owned skin and removes another one while the server refuses both. The house must then look as before.
        RunWithRefusal("-skin", () =>
        {
            Choose(menu, SkinSubType.GARAGE, "skin_tile_garage");
            Choose(menu, SkinSubType.GARDEN, null);
            RunSteps(240);
        });
        Assert.False(Pages.HasPopupOpen, "one word is enough for two refusals");
        Assert.Equal("skin_harbour_house - skin_rose_garden skin_pool", Looks);
        // removes a skin and leaves the menu, before the server refuses the change
        RunWithRefusal("-skin", () =>
        {
            Choose(menu, SkinSubType.GARDEN, null);
            GoBack();
        });
        RunUntil(static () => IsCityFree);
        Assert.Equal("skin_harbour_house - skin_rose_garden skin_pool", Looks);
        Open();
        Choose(menu, SkinSubType.GARAGE, null);
        Choose(menu, SkinSubType.GARAGE, "skin_tile_garage");
        Choose(menu, SkinSubType.GARDEN, null);
        Choose(menu, SkinSubType.MAIN_BUILDING, "skin_little_castle");
        Assert.Equal("skin_little_castle skin_tile_garage - skin_pool", Looks);
        GoBack();
        RunUntil(static () => IsCityFree);
        RunSteps(60);
        Assert.Equal("skin_harbour_house skin_tile_garage - skin_pool", Looks);
        Assert.Equal(["skin_harbour_house", "skin_pool", "skin_tile_garage"], WornOnServer);

        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        RunSteps(60);
        Assert.Equal("skin_harbour_house skin_tile_garage - skin_pool", Looks);

        // restarts the game while the menu is open; the change must already be saved
        Choose(Open(), SkinSubType.MAIN_BUILDING, null);
        RunSteps(90);
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
        RunSteps(60);
        Assert.Equal("- skin_tile_garage - skin_pool", Looks);
    }

    [Fact]
    public void The_painter_shows_the_town_in_another_season_until_it_is_bought()
    {
        Start();
        WaitForCityAndClosePopups();
        PlayerPrefs.SetString("first_time_town_skins", "seen");
        World.Scenes.Find<TownPainter>()!.OnTapInteractableObj();
        WaitFor(CityPages.BuildMenu);
        var town = World.Scenes.Find<CitySkinSystem>()!;
        RunUntil(static () => World.Current.Scenes.FindAll<SkinsMenu>().Exists(static menu => menu.selectedTabId == SkinSubType.MAIN_CITY));
        RunSteps(60);
        var menu = World.Scenes.FindAll<SkinsMenu>().Find(static menu => menu.SkinType == SkinType.CITY)!;
        menu.PreviewSkin("skin_autumn_town");
        RunSteps(60);
        Assert.Equal("skin_autumn_town", town.shownSkinId);
        GoBack();
        RunUntil(static () => IsCityFree);
        RunSteps(60);
        Assert.Equal("", town.shownSkinId);

        World.Scenes.Find<TownPainter>()!.OnTapInteractableObj();
        WaitFor(CityPages.BuildMenu);
        RunSteps(90);
        menu.PreviewSkin("skin_autumn_town");
        RunSteps(60);
        Buy(menu);
        GoBack();
        RunUntil(static () => IsCityFree);
        Assert.Equal("skin_autumn_town", town.shownSkinId);
        Assert.Contains("skin_autumn_town", WornOnServer);
    }

    [Fact]
    public void New_looks_are_marked_at_the_house_and_in_the_build_menu_until_they_were_seen()
    {
        Start();
        WaitForCityAndClosePopups();
        PlayerPrefs.SetString("first_time_town_skins", "seen");
        PlayerPrefs.SetObject<List<string>>(SkinsMenu.ADVISE_NEW_SKIN_ITEM_KEY, []);
        HelperCity.GoToBuilding(House.GetPlayerBuildingId()!);
        WaitFor(CityPages.RadialMenu);
        Assert.True(World.Scenes.FindObject("customise")!.Find("badge")!.ActiveInHierarchy);
        GoBack();
        RunUntil(static () => IsCityFree);
        foreach (var isNew in (bool[])[true, false])
        {
            City.SetSelectedLot(City.LotsView[0]);
            Send(new TriggerChangePage(CityPages.BuildMenu));
            WaitFor(CityPages.BuildMenu);
            var town = World.Scenes.FindAll<BuildingTabButton>().Find(static tab => tab.GetMenuType() == BuildingCategoryType.CITY_SKIN)!;
            Assert.Equal(isNew, town.CheckActiveNotice());
            town.OnClick();
            RunSteps(90);
            GoBack();
            RunUntil(static () => IsCityFree);
        }
    }

    [Fact]
    public void Looks_for_gems_and_social_coins_are_paid_once_though_the_server_ends_and_are_there_after_a_visit()
    {
        StartInCityWith(static state =>
        {
            (state.playerStatus.level, state.playerWallet.hc, state.playerWallet.socialCoin, state.playerWallet.busTicket) = (12, 100, 600, 1);
            state.playerSkins.unlocked.RemoveAll(static skin => skin.skinConfigId == "skin_tile_garage");
        });
        var menu = Open();
        Choose(menu, SkinSubType.GARAGE, "skin_tile_garage");
        Buy(menu);
        Choose(menu, SkinSubType.BACKYARD, "skin_tree_house");
        Assert.True(menu.balance.Object.ActiveInHierarchy);
        Proxy.Faults.Enqueue(FaultyProxy.Fault.Cut);
        Press(menu.buyButton.costButton.buttonUI.button!);
        RunUntil(() => Proxy.Faults.Count == 0);
        RestartServer();
        RunUntil(() => !menu.buyButtonGroup.ActiveSelf);
        RunSteps(60);
        Assert.Equal((10, 350, 350), (ServerPlayer.playerWallet.hc, Player.playerWallet.socialCoin, ServerPlayer.playerWallet.socialCoin));
        GoBack();
        RunUntil(static () => IsCityFree);
        RunSteps(60);
        var looks = Looks;
        Assert.EndsWith("skin_tile_garage skin_rose_garden skin_tree_house", looks);

        VisitOtherCity();
        GoBack();
        RunUntil(static () => !Player.isVisitingCity && IsCityFree);
        RunSteps(60);
        Assert.Equal(looks, Looks);
    }
}
