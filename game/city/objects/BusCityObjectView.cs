namespace Vantor;

/// <summary>The bus at the plaza, which takes the player to another player's city. It appears when visits are unlocked.</summary>
public class BusCityObjectView : BaseCityObjectComponent
{
    /// <summary>Skins of the bus, one of which is chosen at random.</summary>
    public string[] busColors = [];
    public ModelView busModel = null!;
    public SceneObject notification = null!;

    readonly Listeners listeners = new();

    static SettingsVisitCityData Settings => GameData.Get<SettingsVisitCityScriptable>().Data;

    protected override void OnCreated()
    {
        busModel.SkinName = busColors[World.Random.Next(busColors.Length)];
        listeners.Add<OnPlayerDataChanged>(_ => UpdateState());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => UpdateState();

    /// <summary>Shows the bus if visits are unlocked, and a sign above it if the player can start a visit.</summary>
    void UpdateState()
    {
        var isUnlocked = GameData.Player.cityVisit.IsFeatureUnlocked();
        busModel.IsVisible = isUnlocked;
        SetObjCollider(isUnlocked);

        // a visit that failed can be repeated without a ticket
        var canPay = CityVisitExtensions.HasFailedVisitRequest || GameData.Wallet.busTicket >= Settings.GetVisitCost().price;
        var canStartVisit = isUnlocked && canPay && !GameData.Player.isVisitingCity;
        notification.SetActive(canStartVisit);
        FloatingSignCanvas.RequestPositionUpdate(notification);
    }

    public override CityInteractableObjectType GetCityInteractableObjectType() => CityInteractableObjectType.OTHER;

    public override void OnTapInteractableObj() => OfferVisit().Forget();

    /// <summary>Chooses another player, and asks whether to visit that player's city. Does nothing if there is no other player.</summary>
    public static async Task OfferVisit()
    {
        // the visit begins in the player's own city, or in a city that the player is visiting
        var origin = GameData.Player.isVisitingCity ? CityVisitOrigin.ANOTHER_CITY_BUS : CityVisitOrigin.BUS;
        var hostId = await GameData.Player.cityVisit.ChooseRandomPlayerId();
        if (hostId is null)
            return;

        Send(new TriggerSetupVisit(hostId, origin));
        Send(new TriggerOpenPopup(CityPages.VisitPopup));
    }
}
