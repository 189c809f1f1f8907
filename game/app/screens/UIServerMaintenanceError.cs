namespace Vantor.UI;

/// <summary>Shows that the servers are under maintenance, and when they will be available again, if that is known.</summary>
public class UIServerMaintenanceError : UINetworkError
{
    public Text? textMessage;

    protected override void AddErrorListener(Listeners listeners) => listeners.Add<TriggerServerMaintenance>(ShowMaintenance);

    void ShowMaintenance(TriggerServerMaintenance maintenance)
    {
        textMessage?.Localize(maintenance.expectedReturn.Length == 0
            ? new(TextTables.StartUp, "maintenance_text")
            : new(TextTables.Common, "maintenance_description"), maintenance.expectedReturn);
        OpenErrorPopup();
    }
}
