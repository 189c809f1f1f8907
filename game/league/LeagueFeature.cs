using Vantor.League;

namespace Vantor;

/// <summary>Adds the weekly league to the game: the button on the city page, and the league's scene with its pages.</summary>
public sealed class LeagueFeature : IFeature
{
    public void AddTo(World world)
    {
        LeagueHall? hall = null;
        RoomRegistry.RegisterScene(world, LeaguePageNames.SceneName, LeagueHallLighting.GetDivisionLighting(1), root => hall = LeagueHall.Build(root));
        ScenePages.AddPage(world, new(LeaguePageNames.MainPage,
            static canvas => RoomRegistry.AddRedirectPage(canvas, LeaguePageNames.SceneName, LeaguePageNames.MainPage))
        {
            QueueSettings = (QueuedPageKind.MissedResults, 35),
        });
        ScenePages.AddPage(world, new(LeaguePageNames.MainPage,
            canvas => BuildingPageRegistry.AddPageToMenu<RoomPage>(LeagueMenuController.Build(canvas, hall!)))
        {
            SceneName = LeaguePageNames.SceneName,
            KeepsTopBar = true,
            CoversCity = true,
        });
        LeaguePopupFactory.RegisterLeaguePopups(world);
        CityMainPage.AddButton(world, CityPageArea.LowerRightCorner, positionInArea: 10, LeagueController.AddLeagueButton);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimeLeagueScriptable>(), EndpointType.GetPlayerLeagueInfo, LeaguePageNames.MainPage));
    }
}
