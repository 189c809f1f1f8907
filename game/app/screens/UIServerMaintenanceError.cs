namespace Vantor.UI;

/// <summary>Shows that the servers are under maintenance, and when they will be available again, if that is known.</summary>
public class UIServerMaintenanceError : UINetworkError
{
    public Text? textMessage;

    protected override void AddErrorListener(Listeners listeners) => listeners.Add<TriggerServerMaintenance>(ShowMaintenance);

    void ShowMaintenance(TriggerServerMaintenance maintenance)
    {
        var isReturnKnown = maintenance.expectedReturn.Length > 0;
        LocalizedText text = isReturnKnown ? new(TextTables.Common, "maintenance_description") : new(TextTables.StartUp, "maintenance_text");
        textMessage?.Localize(text, maintenance.expectedReturn);
        OpenErrorPopup();
    }
}
