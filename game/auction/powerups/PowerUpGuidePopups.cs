namespace Vantor.UI;

/// <summary>The popups that explain a power-up when it is shown for the first time.</summary>
static class PowerUpGuidePopups
{
    public const string KickBidderGuidePageName = "IN_HOW_TO_PLAY_PW_KICK";

    const string SeenFormat = "SHOWN_{0}";

    const float PictureHeight = 190, RivalHeight = 200;

    /// <summary>Checks whether the player has reached the level for a power-up.</summary>
    public static bool IsUnlocked(string powerUpId) =>
        GameData.PlayerStatus.level >= GameData.PowerUpSettings.GetConfigForPowerUp(powerUpId)!.unlockLevel;

    public static string? FindGuidePageName(string powerUpId) => powerUpId == "expellerBoot" ? KickBidderGuidePageName : null;

    public static bool HasSeenGuide(string pageName) => PlayerPrefs.GetInt(string.Format(CultureInfo.InvariantCulture, SeenFormat, pageName)) != 0;

    public static void MarkGuideAsSeen(string pageName) => PlayerPrefs.SetInt(string.Format(CultureInfo.InvariantCulture, SeenFormat, pageName), 1);

    /// <summary>Before the bidding starts, explains the power-ups that the player sees for the first time.</summary>
    public static IEnumerator ShowNewGuides(GameplayType gameplayType)
    {
        if (HelperCore.HasTutorial())
            yield break;

        foreach (var powerUpId in gameplayType.AvailablePowerUpIds)
        {
            var guidePage = FindGuidePageName(powerUpId);
            if (guidePage is null || HasSeenGuide(guidePage) || !IsUnlocked(powerUpId))
                continue;

            MarkGuideAsSeen(guidePage);
            Send(new TriggerOpenPopup(guidePage));
            yield return new WaitUntil(static () => !GameData.Pages.HasPopupOpen);
        }
    }

    public static UIPage BuildKickBidderGuide(SceneObject canvas) =>
        canvas.AddChild("how_to_kick").FillParent().AddDialog(new(TextTables.Auction, "how_to_kick_title"), static panel =>
        {
            BuildPicture(panel.AddChild("picture").SetSize(height: PictureHeight));
            panel.AddPopupMessage(new LocalizedText(TextTables.Auction, "how_to_kick_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), Close).PressOnEnterKey();
        }, close: Close).ConvertToPage(KickBidderGuidePageName);

    /// <summary>Builds the picture of a rival who is kicked out.</summary>
    static void BuildPicture(SceneObject parent)
    {
        parent.AddChild("ground").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.ActiveDisc with { CornerRadius = 18 });
        parent.AddIcon("glow", 320).PinAt(Anchor.Centre, size: new(320), offset: new(20, 0));

        // the boot on the left tips the rival over to the right
        var rival = parent.AddCharacter(CharacterType.EDGAR, ExpressionType.SURPRISED, RivalHeight, CharacterSize.FULL).Object;
        rival.PinAt(Anchor.Centre, size: rival.Rect!.SizeDelta, offset: new(64, 8));
        rival.LocalEulerAngles = new(0, 0, -52);
        var boot = parent.AddIcon("power_up_kick", 130).Object.PinAt(Anchor.Centre, size: new(130), offset: new(-66, -12));
        boot.LocalEulerAngles = new(0, 0, 32);
    }

    static void Close() => Send(new TriggerClosePopup());

    sealed class PowerUpOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen()
        {
            if (GameData.PlayerStatus.level >= GameData.PowerUpSettings.expellerBoot.unlockLevel)
                PowerUpGuidePopups.MarkGuideAsSeen(KickBidderGuidePageName);
        }
    }
}
