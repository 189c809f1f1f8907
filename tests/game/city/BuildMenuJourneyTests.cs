namespace Tests.Game.City;

/// <summary>Tests the menu from which the player places a new building on a free lot.</summary>
public sealed class BuildMenuJourneyTests : CityGameTest
{
    [Fact]
    public void Dropping_a_building_card_on_a_free_lot_builds_the_house_there()
    {
        StartInCity();
        var coins = Player.playerWallet.Coins;

        // opens the building menu without a selected lot, so the game must select a free one
        Send(new TriggerChangePage(CityPages.BuildMenu));
        RunUntil(static () => City.SelectedLot is not null && Pages.currentPage == CityPages.BuildMenu);
        StepWorld(90);
        GoBack();
        var marked = City.GetLotView("27_lot")!;
        var lot = City.GetLotView("28_lot")!;
        marked.OnTapLot();
        StepWorld(90);
        var menu = World.Scenes.Find<CityBuildingSelectionView>()!;
        var cottage = menu.GetBuildingButton("001_renthouse_v_1")!;
        Assert.True(cottage.canPlace);
        Assert.False(menu.GetBuildingButton("003_renthouse_v_2")!.canPlace);

        Drag(cottage, new(400, 30));
        Assert.Equal(CityPages.BuildMenu, Pages.currentPage);
        StepWorld(30);
        var middle = new Box2(new(200, 350), new(1080, 600));
        DragBuildingToLot("001_renthouse_v_1", City.LotsView
            .First(lotView => !lotView.unlocked && World.Cameras.WorldToScreen(lotView.GetCenterPosition()) is var position
                && middle.Contains(new(position.X, position.Y))).GetId());
        Assert.Equal(CityPages.BuildMenu, Pages.currentPage);
        Assert.Equal(marked, City.SelectedLot);
        StepWorld(30);
        DragBuildingToLot("001_renthouse_v_1", lot.GetId());
        RunUntil(static () => IsCityIdle);
        var house = City.BuildingsView.Find(view => view.GetLotId() == lot.GetId())!;
        Assert.Equal(BuildingStatus.BUILDING, house.GetBuildingStatus());
        Assert.Equal(coins - 200, Player.playerWallet.Coins);

        marked.OnTapLot();
        StepWorld(90);
        Assert.False(cottage.canPlace);
        Assert.Equal("1/1", cottage.txtLimit.Content);
        GoBack();
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Closing_the_build_menu_while_dragging_a_card_returns_to_the_city()
    {
        StartInCity();
        var lot = City.GetLotView("27_lot")!;
        lot.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        var card = World.Scenes.Find<CityBuildingSelectionView>()!.GetBuildingButton("001_renthouse_v_1")!.Rect.WorldBounds.Centre;
        var position = World.Cameras.WorldToScreen(lot.GetCenterPosition());
        Drag(card, new Vector2(position.X, position.Y) - card, beforeRelease: GoBack);
        RunSeconds(0.5f);
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Returning_a_dragged_card_to_the_build_menu_keeps_the_selected_lot()
    {
        const string House = "001_renthouse_v_1";
        // adds a second free lot, which the cards of the building menu cover, while the other lot stays visible
        StartInCityWith(static state => state.playerCity.lotsData.Add(new() { lotConfigId = "60_lot" }));
        City.GetLotView("27_lot")!.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        StepWorld(90);
        var card = World.Scenes.Find<CityBuildingSelectionView>()!.GetBuildingButton(House)!;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, card.Rect.WorldBounds.Centre));
        StepWorld(2);
        var position = Vector3.Zero;
        foreach (var lot in (string[])["28_lot", "60_lot"])
        {
            position = World.Cameras.WorldToScreen(City.GetLotView(lot)!.GetCenterPosition());
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, new(position.X, position.Y)));
            StepWorld(3);
            Assert.Equal("28_lot", City.SelectedLot!.GetId());
        }

        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, new(position.X, position.Y)));
        RunSeconds(0.5f);
        Press(card);
        WaitForPage(CityPages.BuildingInfo);
        Press(World.Scenes.Find<CityBuildingInfoView>()!.costButton);
        RunUntil(static () => IsCityIdle);
        Assert.Equal("27_lot", City.BuildingsView.Single(static view => view.GetSettingBuildingId() == House).GetLotId());
    }

    [Fact]
    public void Go_button_beside_missing_bricks_leads_to_the_scrapyard()
    {
        StartInCityWith(static state =>
        {
            state.playerWallet.materialsWallet.materialsData.ForEach(static material => material.value = 0);
            state.playerCity.GetBuildingSaveData(BuildingType.DISMANTLE)!.cityBuildingStatus = BuildingStatus.NORMAL;
        });
        City.GetLotView("27_lot")!.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        Press(World.Scenes.Find<CityBuildingSelectionView>()!.GetBuildingButton("001_renthouse_v_1")!);
        WaitForPage(CityPages.BuildingInfo);

        // a tap beside the window closes it, as in the rest of the city
        World.Tap(new(World.Ui.ScreenSizeInPixels * new Vector2(0.1f, 0.5f), 0));
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1.5f);
        Press(World.Scenes.Find<CityBuildingSelectionView>()!.GetBuildingButton("001_renthouse_v_1")!);
        WaitForPage(CityPages.BuildingInfo);

        // changes the language, after which the building menu must open again with its content
        StringTables.Language = "de";
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1.5f);
        Press(World.Scenes.Find<CityBuildingSelectionView>()!.GetBuildingButton("001_renthouse_v_1")!);
        WaitForPage(CityPages.BuildingInfo);
        Press(Array.Find(World.Scenes.Find<CityBuildingInfoView>()!.costBuildingViews, static row => row.Object.IsActiveInHierarchy)!.goButton!);
        RunUntil(static () => HelperCity.IsPlayerInside(BuildingType.DISMANTLE));
    }
}
