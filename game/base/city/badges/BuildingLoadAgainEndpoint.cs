namespace Vantor;

/// <summary>Reloads a building's data from the server when new content is due there.</summary>
public class BuildingLoadAgainEndpoint : Component
{
    public EndpointType endpointToReload;

    DateTime? reloadEndpointDate, lastRequestedDate;

    public DateTime? GetReloadEndpointDate() => reloadEndpointDate;

    /// <summary>
    /// Schedules a reload, unless an earlier one is scheduled or this time was already used. Null cancels it. A time in the past reloads at once.
    /// </summary>
    public void SetReloadEndpointDate(DateTime? date)
    {
        if (date is null || date != lastRequestedDate && !(reloadEndpointDate < date))
            reloadEndpointDate = date;
    }

    protected override void OnStep()
    {
        if (reloadEndpointDate is not { } date || GameTimeController.GetServerCurrentTime() <= date)
            return;
        (reloadEndpointDate, lastRequestedDate) = (null, date);
        Send(new TriggerLoadAgainEndpoint(endpointToReload));
    }
}
