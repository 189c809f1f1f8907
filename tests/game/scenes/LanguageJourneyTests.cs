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
        Try(BuildingType.FLEAMARKET, () => Find<FleaMarketBuildingMenu>().stallLabels[2],
            () => (Find<FleaMarketBuildingMenu>().State, Find<FleaMarketBuildingMenu>().SelectedFleaMarketSlotData?.slotNumber));
        Try(BuildingType.ASSEMBLE, () => Find<AssembleSlotSelectionMenu>().baySlotRow.SlotsParent.Children[1].Get<Button>()!,
            () => (Find<AssembleBuildingMenu>().subPages.currentSubPage, Find<AssembleBuildingMenu>().CurrentSlot?.slotNumber));
        Try(BuildingType.GLOBALMARKET, () => Find<GlobalMarketBuildingMenu>().tabGroupMenu.GetTab("REQUISITIONS")!, static () => Pages.currentSubPage);
        Try(BuildingType.HAULSHOP, () => Find<HaulShopBuildingMenu>().rightButton, () => Find<HaulShopBuildingMenu>().CurrentCar.haulShopCarConfigId);
        Try(BuildingType.COLLECTION, () => World.Scenes.FindAll<CellCollectionView>().Find(static cell => cell.GetCollectionButton().CanBeTapped)!,
            () => (Pages.currentSubPage, Find<CollectionsBuildingMenu>().collectionSelectedMenu.collection3DController.CollectionRoom?.Object.Name));
        CityPages.OpenPage(CollectionPageNames.CatalogPage);
        TryOnOpenPage(() => Find<CatalogGrid>().rightButton,
            () => (GameData.Catalog.selectedCategory, Find<CatalogGrid>().pageIndex));

        void Try(BuildingType building, Func<Component> getButton, Func<object?> getState)
        {
            HelperCity.GoToBuilding(building, enterBuildingDirectly: true);
            TryOnOpenPage(getButton, getState);
        }

        void TryOnOpenPage(Func<Component> getButton, Func<object?> getState)
        {
            RunSteps(400);
            var stateBefore = getState();
            Press(getButton());
            RunSeconds(2);
            var stateAfterPress = getState();
            Assert.NotEqual(stateBefore, stateAfterPress);
            ChangeLanguage();
            RunSeconds(2);
            Assert.Equal(stateAfterPress, getState());
            HelperCity.RunWithCityVisible(static () => { });
            RunUntil(static () => IsCityIdle);
            RunSeconds(1);
        }
    }

    T Find<T>() where T : Component => World.Scenes.Find<T>()!;
}
