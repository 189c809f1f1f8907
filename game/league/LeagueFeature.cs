using Vantor.League;

namespace Vantor;

/// <summary>Adds the weekly league to the game: the button on the city page, and the league's scene with its pages.</summary>
public sealed class LeagueFeature : IFeature
{
    public void AddTo(World world)
    {
        AddScene(world);
        LeaguePopupFactory.RegisterLeaguePopups(world);
        CityMainPage.AddButton(world, CityPageArea.LowerRightCorner, positionInArea: 10, LeagueController.AddLeagueButton);

        // loads the league's state together with the city
        var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        preloadPlan.DataToPreload.Add(new(GameData.Get<RuntimeLeagueScriptable>(), EndpointType.GetPlayerLeagueInfo, LeaguePageNames.MainPage));
    }

    /// <summary>Adds the league's scene with its main page. In the city, a page with the same name leads to this scene.</summary>
    static void AddScene(World world)
    {
        LeagueHall? hall = null;
        RoomRegistry.RegisterScene(world, LeaguePageNames.SceneName, LeagueHallLighting.GetDivisionLighting(divisionOrder: 1),
            root => hall = LeagueHall.Build(root));

        ScenePages.AddPage(world, new(LeaguePageNames.MainPage, BuildPageInCity) { QueueSettings = (QueuedPageKind.MissedResults, Priority: 35) });
        ScenePages.AddPage(world, new(LeaguePageNames.MainPage, canvas => BuildMainPage(canvas, hall!))
        {
            SceneName = LeaguePageNames.SceneName,
            KeepsTopBar = true,
            CoversCity = true,
        });
    }

    static UIBasePage BuildPageInCity(SceneObject canvas) =>
        RoomRegistry.AddRedirectPage(canvas, LeaguePageNames.SceneName, LeaguePageNames.MainPage);

    static UIBasePage BuildMainPage(SceneObject canvas, LeagueHall hall) =>
        BuildingPageRegistry.AddPageToMenu<RoomPage>(LeagueMenuController.Build(canvas, hall));
}
