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
            isPageEnabled = false;
            PagesDelay.SetNotPagesDelay();

            // the player returns to this page from another one: select the previous building again, which also opens this page again
            Send(new TriggerOpenBuilding(lastPlayerBuildingId, moveCamera: true, City.enterBuildingDirectly));
            return;
        }

        if (!isPageEnabled)
            City.SetSelectedBuildingIsLoading(true);
        base.DoPageOpen();
    }

    protected override async Task LoadPage()
    {
        try
        {
            await base.LoadPage();
        }
        finally
        {
            City.SetSelectedBuildingIsLoading(false);
        }
    }

    protected override void OnCancelPageOpen()
    {
        base.OnCancelPageOpen();
        City.ResetSelectedBuilding(null, editCityStatus: true);
        PagesDelay.SetNotPagesDelay();
        City.ResetSelectedBuildingIsLoading();
    }
}
