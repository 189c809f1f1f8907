namespace Vantor;

/// <summary>Asks the server for a building's record once something new is due there.</summary>
public class BuildingLoadAgainEndpoint : Component
{
    public EndpointType endpointToReload;

    DateTime? reloadEndpointDate, askedFor;

    public DateTime? GetReloadEndpointDate() => reloadEndpointDate;

    /// <summary>The earliest of several counts. What came due while nobody was in town is asked for as well, but only once.</summary>
    public void SetReloadEndpointDate(DateTime? date)
    {
        if (date is null || date != askedFor && !(reloadEndpointDate < date))
            reloadEndpointDate = date;
    }

    protected override void OnStep()
    {
        if (reloadEndpointDate is not { } date || GameTimeController.GetServerCurrentTime() <= date)
            return;
        (reloadEndpointDate, askedFor) = (null, date);
        Send(new TriggerLoadAgainEndpoint(endpointToReload));
    }
}
