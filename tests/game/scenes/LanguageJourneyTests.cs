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

        CheckBuilding(BuildingType.FLEAMARKET, () => Find<FleaMarketBuildingMenu>().stallLabels[2],
            () => (Find<FleaMarketBuildingMenu>().State, Find<FleaMarketBuildingMenu>().SelectedFleaMarketSlotData?.slotNumber));
        CheckBuilding(BuildingType.ASSEMBLE, () => Find<AssembleSlotSelectionMenu>().baySlotRow.SlotsParent.Children[1].Get<Button>()!,
            () => (Find<AssembleBuildingMenu>().subPages.currentSubPage, Find<AssembleBuildingMenu>().CurrentSlot?.slotNumber));
        CheckBuilding(BuildingType.GLOBALMARKET, () => Find<GlobalMarketBuildingMenu>().tabGroupMenu.GetTab("REQUISITIONS")!,
            static () => Pages.currentSubPage);
        CheckBuilding(BuildingType.HAULSHOP, () => Find<HaulShopBuildingMenu>().rightButton, () => Find<HaulShopBuildingMenu>().CurrentCar.haulShopCarConfigId);
        CheckBuilding(BuildingType.COLLECTION, () => World.Scenes.FindAll<CellCollectionView>().Find(static cell => cell.GetCollectionButton().CanBeTapped)!,
            () => (Pages.currentSubPage, Find<CollectionsBuildingMenu>().collectionSelectedMenu.collection3DController.CollectionRoom?.Object.Name));

        CityPages.OpenPage(CollectionPageNames.CatalogPage);
        CheckOpenPage(() => Find<CatalogGrid>().rightButton,
            () => (GameData.Catalog.selectedCategory, Find<CatalogGrid>().pageIndex));
    }

    /// <summary>Enters a building, and checks its page as <see cref="CheckOpenPage"/> does.</summary>
    void CheckBuilding(BuildingType building, Func<Component> getButton, Func<object?> getSelection)
    {
        HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
        CheckOpenPage(getButton, getSelection);
    }

    /// <summary>Selects something on the open page, changes the language, and checks that it is still selected. Then returns to the city.</summary>
    /// <param name="getButton">Returns the button that changes the selection.</param>
    /// <param name="getSelection">Returns what is selected on the page.</param>
    void CheckOpenPage(Func<Component> getButton, Func<object?> getSelection)
    {
        RunSteps(400);
        var firstSelection = getSelection();
        Press(getButton());
        RunSeconds(2);
        var selection = getSelection();
        Assert.NotEqual(firstSelection, selection);

        ChangeLanguage();
        RunSeconds(2);
        Assert.Equal(selection, getSelection());

        HelperCity.RunWithCityVisible(static () => { });
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
    }

    T Find<T>() where T : Component => World.Scenes.Find<T>()!;
}
