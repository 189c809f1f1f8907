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
        genericPreAuctionHelper.Fill(selectedPinData, selectedAuction);
        descriptionText.Content = GetText($"GameplayDescription_{genericPreAuctionHelper.preAuctionType}");
        preAuctionDescriptionText.Content = GetText($"PreAuctionDescription_{genericPreAuctionHelper.preAuctionType}");
        screenshotImage.Picture = genericPreAuctionHelper.selectedSprites?.screenshot;

        // hides the name of the gameplay mode if it is the same as the map pin's name in the title
        var modeName = genericPreAuctionHelper.nameText;
        modeName.Object.SetActive(modeName.Content != pinTitle.Content);
        FillDifficulty();
        FillTimer();
    }

    void FillDifficulty()
    {
        var priceQuiz = selectedAuction?.guessThePrice;
        difficultyView.Object.SetActive(priceQuiz is not null);
        if (priceQuiz is null)
            return;

        var quizSettings = GameData.Get<SettingsGlobalGameplayScriptable>().Data.globalGuessThePriceConfig;
        difficultyView.Fill(quizSettings.GetDifficultByRange(priceQuiz.maxPriceVariation));
    }

    protected override string GetPinTitle() => HelperCore.GetLocalizedMapPinTypeName(selectedPinData.mapPinType);

    /// <summary>Shows when the map pin disappears, unless it stays.</summary>
    void FillTimer()
    {
        // a date in the settings comes first. Otherwise, the pin may disappear some time after it was unlocked: at durationTime
        var endInSettings = selectedPinData.GetHideRequirement()?.GetDateTimeValue();
        var endTime = endInSettings ?? selectedPin.gameplayPinSaveData.durationTime;
        endsInTimer.Object.Parent!.SetActive(endTime is not null);
        if (endTime is not null)
            endsInTimer.SetTimer(endTime, () => CloseAfterGracePeriod(endTime.Value));
    }
}
