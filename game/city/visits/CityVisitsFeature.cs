namespace Vantor.UI;

/// <summary>Registers the pages for visits to other players' cities.</summary>
public sealed class CityVisitsFeature : IFeature
{
    public void AddTo(World world)
    {
        // created together with the city, because it receives an event with the other player's id before it opens
        ScenePages.AddPage(world, new(CityPages.VisitPopup, PopupVisitCity.Build)
        {
            IsPopup = true,
            IsCreatedInAdvance = true,
        });

        // these are created when they open for the first time
        ScenePages.AddPage(world, new(CityPages.BuyTicketsPopup, PopupBuyTickets.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(CityVisitFailedPopup.PageName, CityVisitFailedPopup.Build) { IsPopup = true });
        ScenePages.AddPage(world, new(CityPages.VisitedCity, VisitingCityView.Build));
    }
}
