namespace Tests.Game.City;

/// <summary>Tests the menu from which the player places a new building on a free lot.</summary>
public sealed class BuildMenuJourneyTests : CityGameTest
{
    const string CottageId = "001_renthouse_v_1";

    CityBuildingSelectionView Menu => World.Scenes.Find<CityBuildingSelectionView>()!;

    [Fact]
    public void Dropping_a_building_card_on_a_free_lot_builds_the_house_there()
    {
        const int CottagePrice = 200;
        StartInCity();
        var initialCoins = Player.playerWallet.Coins;

        // if the building menu opens without a selected lot, the game must select a free one
        Send(new TriggerChangePage(CityPages.BuildMenu));
        RunUntil(static () => City.SelectedLot is not null && Pages.currentPage == CityPages.BuildMenu);
        RunSeconds(1.5f);
        GoBack();

        // at this level, the player may place the first kind of house, but not the second one
        var selectedLot = City.GetLotView("27_lot")!;
        TapLot(selectedLot);
        var cottageCard = Menu.GetBuildingButton(CottageId)!;
        Assert.True(cottageCard.canPlace);
        Assert.False(Menu.GetBuildingButton("003_renthouse_v_2")!.canPlace);

        // a card that is dropped in the menu, beside its place, must change nothing
        Drag(cottageCard, offset: new(400, 30));
        Assert.Equal(CityPages.BuildMenu, Pages.currentPage);
        RunSeconds(0.5f);

        // a card that is dropped on a lot which the player doesn't own must change nothing either
        DragBuildingToLot(CottageId, FindUnownedLotInView().GetId());
        Assert.Equal(CityPages.BuildMenu, Pages.currentPage);
        Assert.Equal(selectedLot, City.SelectedLot);
        RunSeconds(0.5f);

        // a card that is dropped on a free lot must build the house there
        DragBuildingToLot(CottageId, "28_lot");
        RunUntil(static () => IsCityIdle);
        var house = City.BuildingsView.Find(static view => view.GetLotId() == "28_lot")!;
        Assert.Equal(BuildingStatus.BUILDING, house.GetBuildingStatus());
        Assert.Equal(initialCoins - CottagePrice, Player.playerWallet.Coins);

        // the player may not build a second house of this kind yet
        TapLot(selectedLot);
        Assert.False(cottageCard.canPlace);
        Assert.Equal("1/1", cottageCard.txtLimit.Content);
        GoBack();
        Assert.True(IsCityIdle);
    }

    /// <summary>Taps a free lot, and waits until the building menu is open and doesn't move any more.</summary>
    void TapLot(LotView lot)
    {
        lot.OnTapLot();
        RunSeconds(1.5f);
    }

    /// <summary>Returns a lot that the player doesn't own, and that neither the menu nor the top bar covers.</summary>
    LotView FindUnownedLotInView()
    {
        // in pixels, counted from the lower left corner of the screen, which has 1280 x 720
        var visibleArea = new Box2(new(200, 350), new(1080, 600));
        return City.LotsView.First(lot =>
        {
            var position = World.Cameras.WorldToScreen(lot.GetCenterPosition());
            return !lot.unlocked && visibleArea.Contains(new(position.X, position.Y));
        });
    }

    [Fact]
    public void Closing_the_build_menu_while_dragging_a_card_returns_to_the_city()
    {
        StartInCity();
        var lot = City.GetLotView("27_lot")!;
        lot.OnTapLot();
        WaitForPage(CityPages.BuildMenu);

        // drags the card to the lot, and presses the back key before dropping the card
        var card = Menu.GetBuildingButton(CottageId)!.Rect.WorldBounds.Centre;
        var lotPosition = World.Cameras.WorldToScreen(lot.GetCenterPosition());
        Drag(card, new Vector2(lotPosition.X, lotPosition.Y) - card, beforeRelease: GoBack);
        RunSeconds(0.5f);
        Assert.True(IsCityIdle);
    }

    [Fact]
    public void Returning_a_dragged_card_to_the_build_menu_keeps_the_selected_lot()
    {
        // opens the menu at the first of three free lots; it covers the last one
        const string firstLot = "27_lot", visibleLot = "28_lot", coveredLot = "60_lot";
        StartInCityWith(static state => state.playerCity.lotsData.Add(new() { lotConfigId = coveredLot }));
        OpenBuildMenu(firstLot);

        // drags a card over the visible lot, which must then be selected
        var card = Menu.GetBuildingButton(CottageId)!;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, card.Rect.WorldBounds.Centre));
        StepWorld(2);
        MoveFingerTo(visibleLot);
        Assert.Equal(visibleLot, City.SelectedLot!.GetId());

        // drags the card back over the menu, which must not select the lot behind it
        var positionInMenu = MoveFingerTo(coveredLot);
        Assert.Equal(visibleLot, City.SelectedLot!.GetId());

        // drops the card there, which must build nothing
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, positionInMenu));
        RunSeconds(0.5f);

        // builds the house without dragging; it must stand on the first lot
        OpenPageAboutCottage();
        Press(World.Scenes.Find<CityBuildingInfoView>()!.costButton);
        RunUntil(static () => IsCityIdle);
        var house = City.BuildingsView.Single(static view => view.GetSettingBuildingId() == CottageId);
        Assert.Equal(firstLot, house.GetLotId());
    }

    /// <summary>Moves the pressed finger to the centre of a lot. Returns this position in pixels.</summary>
    Vector2 MoveFingerTo(string lotId)
    {
        var lotCentre = World.Cameras.WorldToScreen(City.GetLotView(lotId)!.GetCenterPosition());
        var position = new Vector2(lotCentre.X, lotCentre.Y);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, position));
        StepWorld(3);
        return position;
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
        OpenPageAboutCottage();

        // a tap beside the page's window must lead back to the building menu
        World.TapAt(World.Ui.ScreenSizeInPixels * new Vector2(0.1f, 0.5f));
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1.5f);
        OpenPageAboutCottage();

        // a change of the language must also lead back to the building menu, which must still contain the house
        StringTables.Language = "de";
        WaitForPage(CityPages.BuildMenu);
        RunSeconds(1.5f);
        OpenPageAboutCottage();

        // the first cost is the missing bricks, and the button beside it must lead into the scrapyard
        var firstCost = Array.Find(World.Scenes.Find<CityBuildingInfoView>()!.costBuildingViews, static row => row.Object.IsActiveInHierarchy)!;
        Press(firstCost.goButton!);
        RunUntil(static () => HelperCity.IsPlayerInside(BuildingType.DISMANTLE));
    }

    /// <summary>Taps the card of the house in the building menu, which opens the page with its costs.</summary>
    void OpenPageAboutCottage()
    {
        Press(Menu.GetBuildingButton(CottageId)!);
        WaitForPage(CityPages.BuildingInfo);
    }
}
