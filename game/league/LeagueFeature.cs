using Vantor.League;

namespace Vantor;

/// <summary>Adds the weekly league to the game: the button on the city page, and the league's scene with its pages.</summary>
public sealed class LeagueFeature : IFeature
{
    public void AddTo(World world)
    {
        AddEntryPageInCity(world);
        AddLeagueScene(world);
        LeaguePopupFactory.RegisterLeaguePopups(world);
        CityMainPage.AddButton(world, CityPageArea.LowerRightCorner, positionInArea: 10, LeagueController.AddLeagueButton);

        // loads the league's state when the game starts
        var preloadPlan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        var leagueState = GameData.Get<RuntimeLeagueScriptable>();
        preloadPlan.DataToPreload.Add(new(leagueState, EndpointType.GetPlayerLeagueInfo, featureName: LeaguePageNames.MainPage));
    }

    /// <summary>Adds the page that leads from the city to the league. It is empty, and loads the league's scene, which has a page with the same name.</summary>
    static void AddEntryPageInCity(World world)
    {
        var entryPage = new PageDefinition(LeaguePageNames.MainPage, BuildEntryPage)
        {
            // after the end of a week, the page opens by itself to show the player's result
            QueueSettings = (QueuedPageKind.MissedResults, Priority: 35),
        };
        ScenePages.AddPage(world, entryPage);
    }

    static UIBasePage BuildEntryPage(SceneObject canvas) =>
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
        return BuildingPageRegistry.AddPageToMenu<RoomPage>(menu);
    }
}
