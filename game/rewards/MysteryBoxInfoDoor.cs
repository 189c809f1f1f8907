namespace Vantor;

/// <summary>Opens the packing list of the box that somebody asks about; a box that nobody knows has none.</summary>
public sealed class MysteryBoxInfoDoor : Component
{
    readonly Listeners listeners = new();

    /// <summary>The box whose list is to be shown.</summary>
    public static string BoxId { get; private set; } = "";

    protected override void OnCreated() => listeners.Add<TriggerMysteryBoxInfo>(wish =>
    {
        if (Containers.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(wish.mysteryBoxId) is null)
            return;
        BoxId = wish.mysteryBoxId;
        Send(new TriggerOpenPopup(MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO));
    });

    protected override void OnDestroyed() => listeners.RemoveAll();
}
