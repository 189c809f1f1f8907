namespace Vantor;

/// <summary>Every morning something lies on the player's doorstep.</summary>
public sealed class GiftsFeature : IFeature
{
    public void AddTo(World world)
    {
        // it asks the server as soon as the city stands
        ScenePages.Add(world, new(DailyRewardsPopup.PageName, DailyRewardsPopup.Build) { IsPopup = true, KeepsTopBar = true, HearsEvents = true, Queue = (QueueKind.Due, 17) });
        CityMainPage.Add(world, CityEdge.Right, 50, GiftsButton.Build);
    }
}
