namespace Vantor;

/// <summary>Registers monuments, statue squares, and the skins of buildings and of the city.</summary>
public sealed class DecorationFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<CityStatuesSystem>(world);
        AddMonuments(world);
        AddStatueSquares(world);
        AddSkins(world);
    }

    static void AddMonuments(World world)
    {
        BuildingViewFactory.RegisterViewType(world, BuildingType.STATUE, BuildingView.Build<StatueBuildingView, UIStatueBuildingView>);
        ScenePages.AddPage(world, new(DecorationPageNames.MonumentReward, PopupCollectCollectionReward.Build) { IsPopup = true, KeepsTopBar = true });
        ScenePages.AddPage(world, new(DecorationPageNames.MonumentPhoto, PopupCongratulationStatueView.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(DecorationPageNames.MonumentInfo, PopupMainStatueView.Build) { IsPopup = true, IsCreatedInAdvance = true });
    }

    static void AddStatueSquares(World world)
    {
        BuildingViewFactory.RegisterViewType(world, BuildingType.STATUE_SQUARE, BuildingView.Build<SquareStatueBuildingView>);
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.STATUE_SQUARE), SquareStatueBuildingMenu.Build)
        {
            KeepsTopBar = true,
            IsCreatedInAdvance = true,
        });

        // the popup about a new statue opens in the scene of the collections, where the player has just completed one
        ScenePages.AddPage(world, new(DecorationPageNames.StatueIsReady, StatueIsReadyPopup.Build)
        {
            SceneName = CollectionPageNames.SceneName,
            IsPopup = true,
            IsCreatedInAdvance = true,
        });
    }

    static void AddSkins(World world)
    {
        CitySystemRegistry.RegisterSystem<CityPainterCharacterSpawner>(world);
        ScenePages.AddPage(world, new(CityPages.BuildingSkins, BuildingSkinsMenuView.Build) { KeepsTopBar = true });
        BuildMenuPanelRegistry.AddPanel(world, BuildingCategoryType.CITY_SKIN, CityBuildingCitySkinsMenuView.Build);
        SkinMenuHelpPopups.RegisterPopups(world);
    }
}
