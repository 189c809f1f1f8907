namespace Vantor;

/// <summary>Asks the server for a building's record once something new is due there.</summary>
public class BuildingLoadAgainEndpoint : Component
{
    public EndpointType endpointToReload;

    DateTime? reloadEndpointDate;

    public DateTime? GetReloadEndpointDate() => reloadEndpointDate;

    /// <summary>The earliest of several counts; what is past comes with no further question.</summary>
    public void SetReloadEndpointDate(DateTime? date) =>
        reloadEndpointDate = date > GameTimeController.GetServerCurrentTime() && !(reloadEndpointDate < date) ? date : date is null ? null : reloadEndpointDate;

    protected override void OnStep()
    {
        if (reloadEndpointDate is not { } date || GameTimeController.GetServerCurrentTime() <= date)
            return;
        reloadEndpointDate = null;
        Send(new TriggerLoadAgainEndpoint(endpointToReload));
    }
}
