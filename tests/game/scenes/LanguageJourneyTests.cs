using Tests.Game.City;
using Vantor.Assemble;
using Vantor.FleaMarket;

namespace Tests.Game.Scenes;

/// <summary>Changes the language in the settings while the player is inside a building. The building's page must keep its selection.</summary>
public sealed class LanguageJourneyTests() : CityGameTest(SamplePlayerProgress.Full)
{
    [Fact]
    public void Changing_the_language_keeps_the_selection_on_the_open_building_page()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();

        // selects the third stall
        AssertBuildingKeepsSelection(BuildingType.FLEAMARKET,
            getButton: () => Find<FleaMarketBuildingMenu>().stallLabels[2],
            getSelection: () => (Find<FleaMarketBuildingMenu>().State, Find<FleaMarketBuildingMenu>().SelectedFleaMarketSlotData?.slotNumber));

        // selects the second slot for a vehicle
        AssertBuildingKeepsSelection(BuildingType.ASSEMBLE,
            getButton: () => Find<AssembleSlotSelectionMenu>().baySlotRow.SlotsParent.Children[1].Get<Button>()!,
            getSelection: () => (Find<AssembleBuildingMenu>().subPages.currentSubPage, Find<AssembleBuildingMenu>().CurrentSlot?.slotNumber));

        // selects another tab
        AssertBuildingKeepsSelection(BuildingType.GLOBALMARKET,
            getButton: () => Find<GlobalMarketBuildingMenu>().tabGroupMenu.GetTab("REQUISITIONS")!,
            getSelection: static () => Pages.currentSubPage);

        // selects the next car
        AssertBuildingKeepsSelection(BuildingType.HAULSHOP,
            getButton: () => Find<HaulShopBuildingMenu>().rightButton,
            getSelection: () => Find<HaulShopBuildingMenu>().CurrentCar.haulShopCarConfigId);

        // selects a collection, whose room then opens
        AssertBuildingKeepsSelection(BuildingType.COLLECTION,
            getButton: () => World.Scenes.FindAll<CellCollectionView>().Find(static cell => cell.GetCollectionButton().CanBeTapped)!,
            getSelection: () => (Pages.currentSubPage, GetOpenCollectionRoom()));

        // turns to the next page of the album
        CityPages.OpenPage(CollectionPageNames.CatalogPage);
        AssertOpenPageKeepsSelection(
            getButton: () => Find<CatalogGrid>().rightButton,
            getSelection: () => (GameData.Catalog.selectedCategory, Find<CatalogGrid>().pageIndex));
    }

    /// <summary>Returns the name of the room that shows the selected collection, or null if none is open.</summary>
    string? GetOpenCollectionRoom() => Find<CollectionsBuildingMenu>().collectionSelectedMenu.collection3DController.CollectionRoom?.Object.Name;

    /// <summary>Enters a building, and checks its page as <see cref="AssertOpenPageKeepsSelection"/> does.</summary>
    void AssertBuildingKeepsSelection(BuildingType building, Func<Component> getButton, Func<object?> getSelection)
    {
        HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
        AssertOpenPageKeepsSelection(getButton, getSelection);
    }

    /// <summary>Selects something on the open page, changes the language, and checks that it is still selected. Then returns to the city.</summary>
    /// <param name="getButton">Returns the button that changes the selection.</param>
    /// <param name="getSelection">Returns what is selected on the page.</param>
    void AssertOpenPageKeepsSelection(Func<Component> getButton, Func<object?> getSelection)
    {
        // waits until the page has opened
        RunSteps(400);
        var initialSelection = getSelection();
        Press(getButton());
        RunSeconds(2);
        var newSelection = getSelection();
        Assert.NotEqual(initialSelection, newSelection);

        ChangeLanguage();
        RunSeconds(2);
        Assert.Equal(newSelection, getSelection());
        ReturnToCity();
    }

    /// <summary>Closes the open page or room, and waits until the player can use the city.</summary>
    void ReturnToCity()
    {
        // this makes the city visible; the test needs no action there
        HelperCity.RunWithCityVisible(action: static () => { });
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
    }

    T Find<T>() where T : Component => World.Scenes.Find<T>()!;
}
