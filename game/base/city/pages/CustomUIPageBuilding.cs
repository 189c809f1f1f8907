namespace Oskel.UI;

/// <summary>The page that opens when the player enters the building that is selected in the city.</summary>
public class CustomUIPageBuilding : CustomUIPageAddressable
{
    public AddressableScriptableReference<RuntimeCityReferencesScriptable> runtimeCityReferencesScriptableReference = new();
    public AddressableScriptableReference<RuntimePagesDelayStateScriptable> runtimePagesDelayStateScriptableReference = new();

    /// <summary>The id of the building that this page showed when it was last open.</summary>
    public string lastPlayerBuildingId = "";

    CityReferencesData City => runtimeCityReferencesScriptableReference.Value.Data;

    PagesDelayStateData PagesDelay => runtimePagesDelayStateScriptableReference.Value.Data;

    public override void DoPageOpen()
    {
        if (City.SelectedBuilding is { } building)
            lastPlayerBuildingId = building.GetPlayerBuildingId() ?? "";
        else if (lastPlayerBuildingId.Length > 0)
        {
            // the player returns from another page, and no building is selected any more
            EnterLastBuildingAgain();
            return;
        }

        // the city ignores taps until LoadPage has finished
        var isAlreadyOpen = isPageEnabled;
        if (!isAlreadyOpen)
            City.SetSelectedBuildingIsLoading(true);
        base.DoPageOpen();
    }

    /// <summary>Lets the city select the building that this page showed last, and open the page again. Cancels the current opening of the page.</summary>
    void EnterLastBuildingAgain()
    {
        isPageEnabled = false;
        PagesDelay.SetNotPagesDelay();
        Send(new TriggerOpenBuilding(lastPlayerBuildingId, moveCamera: true, City.enterBuildingDirectly));
    }

    protected override async Task LoadPage()
    {
        try
        {
            await base.LoadPage();
        }
        finally
        {
            // the city accepts taps again
            City.SetSelectedBuildingIsLoading(false);
        }
    }

    protected override void OnCancelPageOpen()
    {
        base.OnCancelPageOpen();
        City.DeselectBuilding();
        PagesDelay.SetNotPagesDelay();
        City.ResetSelectedBuildingIsLoading();
    }
}
