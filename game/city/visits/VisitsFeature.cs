namespace Vantor.UI;

/// <summary>Registers the visits to other players' cities.</summary>
public sealed class VisitsFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.Add(world, new(CityPages.PopupVisit, PopupVisitCity.Build)
        {
            IsPopup = true,
            IsCreatedWithScene = true,
        });
        ScenePages.Add(world, new(CityPages.PopupBuyTickets, PopupBuyTickets.Build) { IsPopup = true });
        ScenePages.Add(world, new(VisitFailedPopup.PageName, VisitFailedPopup.Build) { IsPopup = true });
        ScenePages.Add(world, new(CityPages.Visit, VisitingCityView.Build));
    }
}
