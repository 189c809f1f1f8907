namespace Vantor;

/// <summary>Opens the popup that lists the possible content of a mystery box when an event asks for it. Ignores unknown boxes.</summary>
public sealed class MysteryBoxInfoOpener : Component
{
    readonly Listeners listeners = new();

    /// <summary>The ID of the mystery box whose content the popup shows.</summary>
    public static string ShownBoxId { get; private set; } = "";

    protected override void OnCreated() => listeners.Add<TriggerMysteryBoxInfo>(OpenPopup);

    protected override void OnDestroyed() => listeners.RemoveAll();

    static void OpenPopup(TriggerMysteryBoxInfo request)
    {
        var mysteryBox = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(request.mysteryBoxId);
        if (mysteryBox is null)
            return;

        // the popup reads this ID when it opens
        ShownBoxId = request.mysteryBoxId;
        Send(new TriggerOpenPopup(MysteryBoxInfoView.POPUP_MYSTERY_BOX_INFO));
    }
}
