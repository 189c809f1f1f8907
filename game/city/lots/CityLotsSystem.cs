namespace Vantor;

/// <summary>Handles the purchase of lots.</summary>
public sealed class CityLotsSystem : Component
{
    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners.Add<TriggerConfirmBuyLot>(static confirm => OnConfirmBuyLot(confirm.lotView).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Buys a lot. The city ignores taps until the purchase has failed or the new lot's animation has ended.</summary>
    static async Task OnConfirmBuyLot(LotView lot)
    {
        if (GameData.CityAnimation.IsRunning || !lot.CheckCosts() || !lot.CheckRequirements())
            return;

        LotSaveData? lotData = null;
        GameData.CityAnimation.BlockTaps();
        lot.StartUnlockLotFeedback();
        Send(new TriggerChangePage(CityPages.Transition));
        try
        {
            lotData = (await GameData.PlayerCity.RequestPostBuyLot(lot.GetId())).Result?.lotData;
        }
        finally
        {
            if (lotData is null && World.IsRunning)
                lot.CancelUnlockLotFeedback();
        }

        if (lotData is null)
            return;

        lotData.settingsLotScriptable = GameData.Get<DatabaseLotsScriptable>().GetEntryById(lotData.lotConfigId);
        Send(new TriggerDebitEvent(lot.GetCosts()));
        GameData.PlayerCity.AddNewLotSaveData(lotData);
        HelperCity.SetUnlockLot(GameData.City.GetLotView(lotData.lotConfigId), true, doFeedback: true);
        GameData.City.ResetSelectedLot();
    }
}
