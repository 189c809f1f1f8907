namespace Vantor.UI;

/// <summary>Registers the visits to other players' cities.</summary>
public sealed class VisitsFeature : IFeature
{
    public void AddTo(World world)
    {
        ScenePages.AddPage(world, new(CityPages.VisitPopup, PopupVisitCity.Build)
        {
            IsPopup = true,
            IsCreatedWithScene = true,
        });
        ScenePages.AddPage(world, new(CityPages.BuyTicketsPopup, PopupBuyTickets.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(VisitFailedPopup.PageName, VisitFailedPopup.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(CityPages.Visit, VisitingCityView.Build));
    }
}
