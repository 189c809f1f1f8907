namespace Vantor;

/// <summary>Opens the popup with the possible content of a mystery box. Does nothing if the box is unknown.</summary>
public sealed class MysteryBoxInfoOpener : Component
{
    readonly Listeners listeners = new();

    /// <summary>The ID of the mystery box that the popup shows.</summary>
    public static string BoxId { get; private set; } = "";

    protected override void OnCreated() => listeners.Add<TriggerMysteryBoxInfo>(wish =>
    {
        if (DataContainers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(wish.mysteryBoxId) is null)
            return;
        BoxId = wish.mysteryBoxId;
        Send(new TriggerOpenPopup(MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO));
    });

    protected override void OnDestroyed() => listeners.RemoveAll();
}
