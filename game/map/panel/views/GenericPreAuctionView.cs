namespace Vantor;

/// <summary>Panel for the types of map pins that have no panel of their own. It explains the auction's gameplay mode, such as a Dutch auction.</summary>
public partial class GenericPreAuctionView : BasePreAuctionView
{
    public Text descriptionText = null!, preAuctionDescriptionText = null!;
    public Image screenshotImage = null!;
    public TimerUI endsInTimer = null!;
    public GenericPreAuctionHelper genericPreAuctionHelper = null!;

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
        var modeView = genericPreAuctionHelper;
        modeView.Fill(selectedPinData, selectedAuction);

        var mode = modeView.preAuctionType;
        descriptionText.Content = GetText($"GameplayDescription_{mode}");
        preAuctionDescriptionText.Content = GetText($"PreAuctionDescription_{mode}");
        screenshotImage.Picture = modeView.selectedSprites?.screenshot;

        // hides the name if it is already the panel's title
        var modeName = modeView.nameText;
        modeName.Object.SetActive(modeName.Content != pinTitle.Content);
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
        // some pins disappear at a date from the settings, others a certain time after they were unlocked
        var dateInSettings = selectedPinData.GetHideRequirement()?.GetDateTimeValue();
        var endAfterUnlocking = selectedPin.gameplayPinSaveData.durationTime;
        var endTime = dateInSettings ?? endAfterUnlocking;

        endsInTimer.Object.Parent!.SetActive(endTime is not null);
        if (endTime is not null)
            endsInTimer.SetTimer(endTime, () => CloseAfterGracePeriod(endTime.Value));
    }
}
