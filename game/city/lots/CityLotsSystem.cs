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

        GameData.CityAnimation.BlockTaps();
        lot.StartUnlockLotFeedback();
        HelperCity.HidePagesExceptTopBar();

        LotSaveData? boughtLot = null;
        try
        {
            var result = await GameData.PlayerCity.RequestPostBuyLot(lot.GetId());
            if (result.TryGetResponse(out var response))
                boughtLot = response.lotData;
        }
        finally
        {
            // a refused request cancels this method, but the city must react to taps again
            if (boughtLot is null && World.IsRunning)
                lot.CancelUnlockLotFeedback();
        }

        if (boughtLot is not null)
            AddBoughtLot(lot, boughtLot);
    }

    /// <summary>Adds a bought lot to the player's city, and plays its animation. When the animation ends, the city reacts to taps again.</summary>
    static void AddBoughtLot(LotView lot, LotSaveData boughtLot)
    {
        boughtLot.settingsLotScriptable = GameData.Get<DatabaseLotsScriptable>().GetEntryById(boughtLot.lotConfigId);
        Send(new TriggerDebitEvent(lot.GetCosts()));
        GameData.PlayerCity.AddNewLotSaveData(boughtLot);
        HelperCity.SetUnlockLot(GameData.City.GetLotView(boughtLot.lotConfigId), unlock: true, doFeedback: true);
        GameData.City.ResetSelectedLot();
    }
}
