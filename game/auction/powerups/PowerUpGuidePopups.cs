namespace Vantor.UI;

/// <summary>The popups that explain a power-up when it is shown for the first time.</summary>
static class PowerUpGuidePopups
{
    public const string Kick = "IN_HOW_TO_PLAY_PW_KICK";

    const string SeenFormat = "SHOWN_{0}";

    const float PictureHeight = 190, RivalHeight = 200;

    public static string? GetPageFor(string powerUpId) => powerUpId == "expellerBoot" ? Kick : null;

    public static bool HasSeen(string page) => PlayerPrefs.GetInt(string.Format(CultureInfo.InvariantCulture, SeenFormat, page)) != 0;

    public static void MarkSeen(string page) => PlayerPrefs.SetInt(string.Format(CultureInfo.InvariantCulture, SeenFormat, page), 1);

    /// <summary>Before the bidding starts, explains the power-ups that the player sees for the first time.</summary>
    public static IEnumerator ShowNewGuides(GameplayType mode)
    {
        if (HelperCore.HasTutorial())
            yield break;
        var (powerUpConfigs, level) = (DataContainers.Get<SettingsPowerUpScriptable>().Data, DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level);
        foreach (var powerUpId in mode.PowerUpIds)
        {
            if (GetPageFor(powerUpId) is not { } guidePage || HasSeen(guidePage) || level < powerUpConfigs.GetConfigForPowerUp(powerUpId)!.unlockLevel)
                continue;
            MarkSeen(guidePage);
            Send(new TriggerOpenPopup(guidePage));
            yield return new WaitUntil(static () => !DataContainers.Get<RuntimePagesScriptable>().Data.HasPopupOpen);
        }
    }

    sealed class SeenGuidesMarker : ISeenHintsMarker
    {
        public void MarkSeen()
        {
            if (DataContainers.Get<RuntimePlayerStatusScriptable>().Data.level >= DataContainers.Get<SettingsPowerUpScriptable>().Data.expellerBoot.unlockLevel)
                PowerUpGuidePopups.MarkSeen(Kick);
        }
    }

    public static UIPage Build(SceneObject canvas) => canvas.Child("how_to_kick").FillParent().Dialog(new(Texts.Auction, "how_to_kick_title"), static panel =>
    {
        BuildPicture(panel.Child("picture").SetSize(height: PictureHeight));
        panel.Message(new LocalizedText(Texts.Auction, "how_to_kick_text"));
        panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), Close).PressOnEnter();
    }, close: Close).AsPage(Kick);

    /// <summary>Builds the picture of a rival who is kicked out.</summary>
    static void BuildPicture(SceneObject parent)
    {
        parent.Child("ground").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DiscOn with { Radius = 18 });
        var light = parent.Icon("glow", 320);
        light.Object.PinAt(new(0.5f), new(320), new(20, 0));
        var rival = parent.Person(CharacterType.EDGAR, ExpressionType.SURPRISED, RivalHeight, CharacterSize.FULL).Object;
        rival.PinAt(new(0.5f), rival.Rect!.SizeDelta, new(64, 8));
        rival.LocalAngles = new(0, 0, -52);
        var boot = parent.Icon("power_up_kick", 130).Object.PinAt(new(0.5f), new(130), new(-66, -12));
        boot.LocalAngles = new(0, 0, 32);
    }

    static void Close() => Send(new TriggerClosePopup());
}
