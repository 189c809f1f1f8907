namespace Vantor;

/// <summary>Registers monuments, statue squares, and the skins of buildings and of the city.</summary>
public sealed class DecorationFeature : IFeature
{
    public void AddTo(World world)
    {
        BuildingViewFactory.Register(world, BuildingType.STATUE, BuildingView.Build<StatueBuildingView, UIStatueBuildingView>);
        BuildingViewFactory.Register(world, BuildingType.STATUE_SQUARE, BuildingView.Build<SquareStatueBuildingView>);
        CitySystems.Add<CityStatuesSystem>(world);
        CitySystems.Add<TownPainterSpawner>(world);
        ScenePages.Add(world, new(DecorationPages.CollectReward, PopupCollectCollectionReward.Build) { IsPopup = true, KeepsTopBar = true });
        ScenePages.Add(world, new(DecorationPages.Congratulation, PopupCongratulationStatueView.Build) { IsPopup = true });
        ScenePages.Add(world, new(DecorationPages.MainStatue, PopupMainStatueView.Build) { IsPopup = true, IsCreatedWithScene = true });
        ScenePages.Add(world,
            new(BuildingInteriors.GetPageName(BuildingType.STATUE_SQUARE), SquareStatueBuildingMenu.Build) { KeepsTopBar = true, IsCreatedWithScene = true });
        ScenePages.Add(world, new(CityPages.Skins, BuildingSkinsMenuView.Build) { KeepsTopBar = true });
        ScenePages.Add(world,
            new(DecorationPages.StatueIsReady, StatueIsReadyPopup.Build) { Scene = CollectionPages.Scene, IsPopup = true, IsCreatedWithScene = true });
        BuildMenuPanelRegistry.Add(world, BuildingCategoryType.CITY_SKIN, CityBuildingCitySkinsMenuView.Build);
        SkinMenuHelpPopups.Register(world);
    }
}
