namespace Vantor;

/// <summary>Tells the player that the store and the map are still to come. Who lacks something hears that instead.</summary>
public sealed class ComingSoonSystem : Component
{
    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<TriggerBuyMoreStore>(static wish =>
    {
        if (wish.costData is null)
            Show();
    }).Add<TriggerFocusMapPin>(static _ => Show());

    protected override void OnDisabled() => listeners.RemoveAll();

    static void Show() => Send(new TriggerOpenPopup(ComingSoonPopup.PageName));
}
