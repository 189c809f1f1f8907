namespace Vantor;

/// <summary>Registers monuments, statue squares, and the skins of buildings and of the city.</summary>
public sealed class DecorationFeature : IFeature
{
    public void AddTo(World world)
    {
        BuildingViews.Add(world, BuildingType.STATUE, BuildingView.Build<StatueBuildingView, UIStatueBuildingView>);
        BuildingViews.Add(world, BuildingType.STATUE_SQUARE, BuildingView.Build<SquareStatueBuildingView>);
        CitySystems.Add<CityStatuesSystem>(world);
        CitySystems.Add<TownPainterPlace>(world);
        ScenePages.Add(world, new(DecorationPages.CollectReward, PopupCollectCollectionReward.Build) { IsPopup = true, KeepsTopBar = true });
        ScenePages.Add(world, new(DecorationPages.Congratulation, PopupCongratulationStatueView.Build) { IsPopup = true });
        ScenePages.Add(world, new(DecorationPages.MainStatue, PopupMainStatueView.Build) { IsPopup = true, HearsEvents = true });
        ScenePages.Add(world, new(Interiors.NameOf(BuildingType.STATUE_SQUARE), SquareStatueBuildingMenu.Build) { KeepsTopBar = true, HearsEvents = true });
        ScenePages.Add(world, new(CityPages.Skins, BuildingSkinsMenuView.Build) { KeepsTopBar = true });
        ScenePages.Add(world, new(DecorationPages.StatueIsReady, StatueIsReadyPopup.Build) { Scene = CollectionPages.Scene, IsPopup = true, HearsEvents = true });
        BuildMenuPanels.Add(world, BuildingCategoryType.CITY_SKIN, CityBuildingCitySkinsMenuView.Build);
        HowToDress.Register(world);
    }
}
