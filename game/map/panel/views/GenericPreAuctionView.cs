namespace Vantor;

/// <summary>Panel for the types of map pins that have no panel of their own. It explains the auction's gameplay mode, such as a Dutch auction.</summary>
public partial class GenericPreAuctionView : BasePreAuctionView
{
    public Text descriptionText = null!, preAuctionDescriptionText = null!;
    public Image screenshotImage = null!;
    public TimerUI endsInTimer = null!;
    public GenericPreAuctionHelper genericPreAuctionHelper = null!;

    /// <summary>The part of the panel with the name and the icon of the gameplay mode.</summary>
    GenericPreAuctionHelper ModeView => genericPreAuctionHelper;

    /// <summary>Shows the difficulty of a price quiz. It is hidden in other gameplay modes.</summary>
    public UIDifficult difficultyView = null!;

    public override void Fill()
    {
        base.Fill();
        FillGameplayMode();
        FillDifficulty();
        FillTimer();
    }

    /// <summary>Shows the name of the auction's gameplay mode, a picture of it, and two texts that explain it.</summary>
    void FillGameplayMode()
    {
        ModeView.Fill(selectedPinData, selectedAuction);

        var mode = ModeView.preAuctionType;
        descriptionText.Content = GetText($"GameplayDescription_{mode}");
        preAuctionDescriptionText.Content = GetText($"PreAuctionDescription_{mode}");

        var modePictures = ModeView.selectedSprites;
        screenshotImage.Picture = modePictures?.screenshot;

        var modeName = ModeView.nameText;
        var isAlreadyInTitle = modeName.Content == pinTitle.Content;
        modeName.Object.SetActive(!isAlreadyInTitle);
    }

    /// <summary>Shows how difficult a price quiz is. Other gameplay modes have no difficulty.</summary>
    void FillDifficulty()
    {
        var priceQuiz = selectedAuction?.guessThePrice;
        difficultyView.Object.SetActive(priceQuiz is not null);
        if (priceQuiz is null)
            return;

        var quizSettings = GameData.Get<SettingsGlobalGameplayScriptable>().Data.globalGuessThePriceConfig;
        var difficulty = quizSettings.GetDifficultByRange(priceQuiz.maxPriceVariation);
        difficultyView.Fill(difficulty);
    }

    protected override string GetPinTitle() => HelperCore.GetLocalizedMapPinTypeName(selectedPinData.mapPinType);

    /// <summary>Shows the time until the map pin disappears. Hides the timer if the pin stays.</summary>
    void FillTimer()
    {
        var endTime = FindEndInSettings() ?? FindEndAfterUnlocking();
        endsInTimer.Object.Parent!.SetActive(endTime is not null);
        if (endTime is not null)
            endsInTimer.SetTimer(endTime, () => CloseAfterGracePeriod(endTime.Value));
    }

    DateTime? FindEndInSettings() => selectedPinData.GetHideRequirement()?.GetDateTimeValue();

    /// <summary>Returns the time at which the map pin disappears, if this depends on the time at which it was unlocked.</summary>
    DateTime? FindEndAfterUnlocking() => selectedPin.gameplayPinSaveData.durationTime;
}
