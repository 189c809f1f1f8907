namespace Vantor;

/// <summary>Handles the purchase of lots.</summary>
public sealed class CityLotsSystem : Component
{
    readonly Listeners listeners = new();

    static PlayerCityData City => DataContainers.Get<RuntimePlayerCityScriptable>().Data;

    static CityReferencesData References => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    static RuntimeCityDoingFeedbackData Doing => DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    protected override void OnCreated() => listeners.Add<TriggerConfirmBuyLot>(static confirm => OnConfirmBuyLot(confirm.lotView).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Buys a lot. The city ignores taps until the purchase has succeeded or failed.</summary>
    static async Task OnConfirmBuyLot(LotView lot)
    {
        if (Doing.doingFeedback || !lot.CheckCosts() || !lot.CheckRequirements())
            return;
        LotSaveData? record = null;
        Doing.SetDoingFeedback(true);
        lot.StartUnlockLotFeedback();
        Send(new TriggerChangePage(CityPages.Transition));
        try
        {
            record = (await City.RequestPostBuyLot(lot.GetId())).Result?.lotData;
        }
        finally
        {
            if (record is null && World.IsRunning)
                lot.CancelUnlockLotFeedback();
        }
        if (record is null)
            return;
        record.settingsLotScriptable = DataContainers.Get<DatabaseLotsScriptable>().GetEntryById(record.lotConfigId);
        Send(new TriggerDebitEvent(lot.GetCosts()));
        City.AddNewLotSaveData(record);
        HelperCity.SetUnlockLot(References.GetLotView(record.lotConfigId), true, doFeedback: true);
        References.ResetSelectedLot();
    }
}
