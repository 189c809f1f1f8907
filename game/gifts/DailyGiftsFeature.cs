namespace Vantor;

/// <summary>Adds the popup with the daily gifts, and the button that opens it, to the city.</summary>
public sealed class DailyGiftsFeature : IFeature
{
    public void AddTo(World world)
    {
        // creates the popup together with the city, because the popup loads the gifts as soon as the city is shown
        ScenePages.AddPage(world, new(DailyRewardsPopup.PageName, DailyRewardsPopup.Build)
        {
            IsPopup = true,
            KeepsTopBar = true,
            IsCreatedInAdvance = true,
            QueueSettings = (QueuedPageKind.Important, Priority: 17),
        });
        CityMainPage.AddButton(world, CityPageArea.RightEdge, positionInArea: 50, DailyGiftsButton.Build);
    }
}
