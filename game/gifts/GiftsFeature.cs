namespace Vantor;

/// <summary>The daily gifts on the player's doorstep.</summary>
public sealed class GiftsFeature : IFeature
{
    public void AddTo(World world)
    {
        // created with the scene, because it loads the gifts as soon as the city is shown
        ScenePages.Add(world, new(DailyRewardsPopup.PageName, DailyRewardsPopup.Build)
        {
            IsPopup = true,
            KeepsTopBar = true,
            IsCreatedWithScene = true,
            Queue = (QueuedPageKind.Important, 17),
        });
        CityMainPage.AddButton(world, CityPageArea.Right, 50, GiftsButton.Build);
    }
}
