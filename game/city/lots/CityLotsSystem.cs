using Engine;
using Oskel.Events;
using Vantor.Databases;
using Vantor.Events;
using Vantor.Helper;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>Buys lots.</summary>
public sealed class CityLotsSystem : Component
{
    readonly Listeners listeners = new();

    static PlayerCityData City => Containers.Get<RuntimePlayerCityScriptable>().Data;

    static CityReferencesData References => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    protected override void OnCreated() => listeners.Add<TriggerConfirmBuyLot>(static confirm => OnConfirmBuyLot(confirm.lotView).Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    static async Task OnConfirmBuyLot(LotView lot)
    {
        if (!lot.CheckCosts() || !lot.CheckRequirements())
            return;
        lot.StartUnlockLotFeedback();
        Send(new TriggerChangePage(CityPages.Transition));
        if (await City.RequestPostBuyLot(lot.GetId()) is not { isSuccess: true, Result.lotData: { } record })
        {
            lot.CancelUnlockLotFeedback();
            return;
        }
        record.settingsLotScriptable = Containers.Get<DatabaseLotsScriptable>().GetEntryById(record.lotConfigId);
        Send(new TriggerDebitEvent(lot.GetCosts()));
        City.AddNewLotSaveData(record);
        HelperCity.SetUnlockLot(References.GetLotView(record.lotConfigId), true, doFeedback: true);
        References.ResetSelectedLot();
    }
}
