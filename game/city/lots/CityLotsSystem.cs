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

    /// <summary>Buys a lot. The city ignores taps until the purchase has failed or the new lot's animation has ended.</summary>
    static async Task OnConfirmBuyLot(LotView lot)
    {
        if (Doing.doingFeedback || !lot.CheckCosts() || !lot.CheckRequirements())
            return;

        LotSaveData? lotData = null;
        Doing.SetDoingFeedback(true);
        lot.StartUnlockLotFeedback();
        Send(new TriggerChangePage(CityPages.Transition));
        try
        {
            lotData = (await City.RequestPostBuyLot(lot.GetId())).Result?.lotData;
        }
        finally
        {
            if (lotData is null && World.IsRunning)
                lot.CancelUnlockLotFeedback();
        }

        if (lotData is null)
            return;

        lotData.settingsLotScriptable = DataContainers.Get<DatabaseLotsScriptable>().GetEntryById(lotData.lotConfigId);
        Send(new TriggerDebitEvent(lot.GetCosts()));
        City.AddNewLotSaveData(lotData);
        HelperCity.SetUnlockLot(References.GetLotView(lotData.lotConfigId), true, doFeedback: true);
        References.ResetSelectedLot();
    }
}
