namespace Vantor;

/// <summary>Reloads a building's data from the server when new content is due there.</summary>
public class BuildingLoadAgainEndpoint : Component
{
    public EndpointType endpointToReload;

    DateTime? reloadEndpointDate, lastRequestedDate;

    public DateTime? GetReloadEndpointDate() => reloadEndpointDate;

    /// <summary>
    /// Schedules a reload of the building's data for the given time. Does nothing if a reload is already scheduled for an earlier time, or was already
    /// requested for this time or a later one. Null cancels the scheduled reload.
    /// </summary>
    public void SetReloadEndpointDate(DateTime? date)
    {
        // both are false if one of the two dates is null
        var isAlreadyRequested = date <= lastRequestedDate;
        var isEarlierReloadScheduled = reloadEndpointDate < date;
        if (!isAlreadyRequested && !isEarlierReloadScheduled)
            reloadEndpointDate = date;
    }

    /// <summary>Requests the building's data as soon as the scheduled time has come.</summary>
    protected override void OnStep()
    {
        if (reloadEndpointDate is not { } scheduledTime || GameTimeController.GetServerCurrentTime() <= scheduledTime)
            return;

        // remember this time, so that it isn't scheduled again
        lastRequestedDate = scheduledTime;
        reloadEndpointDate = null;
        Send(new TriggerLoadAgainEndpoint(endpointToReload));
    }
}
