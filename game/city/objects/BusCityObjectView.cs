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
        notification.SetActive(isUnlocked && canPay && !GameData.Player.isVisitingCity);
        FloatingSignCanvas.RequestPositionUpdate(notification);
    }

    public override CityInteractableObjectType GetCityInteractableObjectType() => CityInteractableObjectType.OTHER;

    public override void OnTapInteractableObj() => OfferVisit().Forget();

    /// <summary>Asks the player whether to visit another city.</summary>
    public static async Task OfferVisit()
    {
        var origin = GameData.Player.isVisitingCity ? CityVisitOrigin.ANOTHER_CITY_BUS : CityVisitOrigin.BUS;
        var playerId = await GameData.Player.cityVisit.ChooseRandomPlayerId();
        if (playerId is null)
            return;

        Send(new TriggerSetupVisit(playerId, origin));
        Send(new TriggerOpenPopup(CityPages.VisitPopup));
    }
}
