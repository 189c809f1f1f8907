namespace Vantor;

/// <summary>Registers monuments, statue squares, and the skins of buildings and of the city.</summary>
public sealed class DecorationFeature : IFeature
{
    public void AddTo(World world)
    {
        BuildingViewFactory.RegisterViewType(world, BuildingType.STATUE, BuildingView.Build<StatueBuildingView, UIStatueBuildingView>);
        BuildingViewFactory.RegisterViewType(world, BuildingType.STATUE_SQUARE, BuildingView.Build<SquareStatueBuildingView>);
        CitySystemRegistry.RegisterSystem<CityStatuesSystem>(world);
        CitySystemRegistry.RegisterSystem<TownPainterCharacterSpawner>(world);
        ScenePages.AddPage(world, new(DecorationPageNames.MonumentReward, PopupCollectCollectionReward.Build) { IsPopup = true, KeepsTopBar = true });
        ScenePages.AddPage(world, new(DecorationPageNames.MonumentPhoto, PopupCongratulationStatueView.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(DecorationPageNames.MonumentInfo, PopupMainStatueView.Build) { IsPopup = true, IsCreatedInAdvance = true });
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE), SquareStatueBuildingMenu.Build)
        {
            KeepsTopBar = true,
            IsCreatedInAdvance = true,
        });
        ScenePages.AddPage(world, new(CityPages.BuildingSkins, BuildingSkinsMenuView.Build) { KeepsTopBar = true });
        ScenePages.AddPage(world,
            new(DecorationPageNames.StatueIsReady, StatueIsReadyPopup.Build)
            {
                SceneName = CollectionPageNames.SceneName,
                IsPopup = true,
                IsCreatedInAdvance = true,
            });
        BuildMenuPanelRegistry.AddPanel(world, BuildingCategoryType.CITY_SKIN, CityBuildingCitySkinsMenuView.Build);
        SkinMenuHelpPopups.RegisterPopups(world);
    }
}
