namespace Vantor;

/// <summary>Tells the player that the store is still to come. Who lacks something hears that instead.</summary>
public sealed class ComingSoonSystem : Component
{
    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<TriggerBuyMoreStore>(static wish =>
    {
        if (wish.costData is null)
            Show();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    static void Show() => Send(new TriggerOpenPopup(ComingSoonPopup.PageName));
}
