using Vantor.League;

namespace Vantor;

/// <summary>Adds the weekly league to the game: the button on the city page, and the league's scene with its pages.</summary>
public sealed class LeagueFeature : IFeature
{
    public void AddTo(World world)
    {
        LeagueHall? hall = null;
        Rooms.Register(world, LeaguePages.Scene, LeagueLights.For(1), home => hall = LeagueHall.Build(home));
        ScenePages.Add(world, new(LeaguePages.League, static canvas => Rooms.WayIn(canvas, LeaguePages.Scene, LeaguePages.League)) { Queue = (QueueKind.Outcome, 35) });
        ScenePages.Add(world, new(LeaguePages.League, canvas => Interiors.PageOf<RoomPage>(LeagueMenuController.Build(canvas, hall!))) { Scene = LeaguePages.Scene, KeepsTopBar = true, IsFull = true });
        LeaguePopups.AddTo(world);
        CityMainPage.Add(world, CityEdge.Corner, 10, LeagueController.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimeLeagueScriptable>(), EndpointType.GetPlayerLeagueInfo, LeaguePages.League));
    }
}
