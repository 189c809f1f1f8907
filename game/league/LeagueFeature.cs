using Vantor.League;

namespace Vantor;

/// <summary>Adds the weekly league to the game: the button on the city page, and the league's scene with its pages.</summary>
public sealed class LeagueFeature : IFeature
{
    public void AddTo(World world)
    {
        LeagueHall? hall = null;
        Rooms.Register(world, LeaguePages.Scene, LeagueLighting.Get(1), root => hall = LeagueHall.Build(root));
        ScenePages.Add(world, new(LeaguePages.League,
            static canvas => Rooms.AddEntrancePage(canvas, LeaguePages.Scene, LeaguePages.League)) { Queue = (QueuedPageKind.MissedResults, 35) });
        ScenePages.Add(world, new(LeaguePages.League, canvas => BuildingInteriors.CreatePage<RoomPage>(LeagueMenuController.Build(canvas, hall!)))
        {
            Scene = LeaguePages.Scene,
            KeepsTopBar = true,
            CoversCity = true,
        });
        LeaguePopups.AddTo(world);
        CityMainPage.AddButton(world, CityPageArea.Corner, 10, LeagueController.Build);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints
            .Add(new(DataContainers.Get<RuntimeLeagueScriptable>(), EndpointType.GetPlayerLeagueInfo, LeaguePages.League));
    }
}
