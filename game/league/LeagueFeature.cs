using Vantor.League;

namespace Vantor;

/// <summary>Adds the weekly league to the game: the button on the city page, and the league's scene with its pages.</summary>
public sealed class LeagueFeature : IFeature
{
    public void AddTo(World world)
    {
        AddRedirectFromCity(world);
        AddLeagueScene(world);
        LeaguePopupFactory.RegisterLeaguePopups(world);
        CityMainPage.AddButton(world, CityPageArea.LowerRightCorner, positionInArea: 10, LeagueController.AddLeagueButton);

        // loads the league's state when the game starts
        var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        var leagueState = GameData.Get<RuntimeLeagueScriptable>();
        preloadPlan.DataToPreload.Add(new(leagueState, EndpointType.GetPlayerLeagueInfo, featureName: LeaguePageNames.MainPage));
    }

    /// <summary>Lets the league's main page open from the city, although it belongs to another scene.</summary>
    static void AddRedirectFromCity(World world)
    {
        // when the main page is opened in the city, an empty page takes its place there and loads the league's scene
        var redirectPage = new PageDefinition(LeaguePageNames.MainPage, BuildRedirectPage)
        {
            // after the end of a week, the page opens by itself to show the player's result
            QueueSettings = (QueuedPageKind.MissedResults, Priority: 35),
        };
        ScenePages.AddPage(world, redirectPage);
    }

    static UIBasePage BuildRedirectPage(SceneObject canvas) =>
        RoomRegistry.AddRedirectPage(canvas, LeaguePageNames.SceneName, LeaguePageNames.MainPage);

    /// <summary>Adds the league's scene. It consists of a 3D hall, which is built first, and of the page that controls this hall.</summary>
    static void AddLeagueScene(World world)
    {
        LeagueHall? hall = null;
        var firstLighting = LeagueHallLighting.GetDivisionLighting(divisionOrder: 1);
        RoomRegistry.RegisterScene(world, LeaguePageNames.SceneName, firstLighting, buildContent: root => hall = LeagueHall.Build(root));

        // the hall exists as soon as the page is built
        var mainPage = new PageDefinition(LeaguePageNames.MainPage, canvas => BuildMainPage(canvas, hall!))
        {
            SceneName = LeaguePageNames.SceneName,
            KeepsTopBar = true,
            CoversCity = true,
        };
        ScenePages.AddPage(world, mainPage);
    }

    static UIBasePage BuildMainPage(SceneObject canvas, LeagueHall hall)
    {
        var menu = LeagueMenuController.Build(canvas, hall);
        return BuildingPageRegistry.AddPageComponent<RoomPage>(menu);
    }
}
