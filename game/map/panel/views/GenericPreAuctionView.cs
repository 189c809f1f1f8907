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

        // hides the name of the gameplay mode if it is the same as the map pin's name in the title
        genericPreAuctionHelper.nameText.Object.SetActive(genericPreAuctionHelper.nameText.Content != pinTitle.Content);
        descriptionText.Content = GetText($"GameplayDescription_{genericPreAuctionHelper.preAuctionType}");
        preAuctionDescriptionText.Content = GetText($"PreAuctionDescription_{genericPreAuctionHelper.preAuctionType}");
        screenshotImage.Picture = genericPreAuctionHelper.selectedSprites?.screenshot;
        difficultyView.Object.SetActive(selectedAuction?.guessThePrice is not null);
        if (selectedAuction?.guessThePrice is { } quiz)
            difficultyView.Fill(GameData.Get<SettingsGlobalGameplayScriptable>().Data.globalGuessThePriceConfig
                .GetDifficultByRange(quiz.maxPriceVariation));
        FillTimer();
    }

    protected override string GetPinTitle() => HelperCore.GetLocalizedMapPinTypeName(selectedPinData.mapPinType);

    void FillTimer()
    {
        var ending = selectedPinData.GetHideRequirement()?.GetDateTimeValue() ?? selectedPin.gameplayPinSaveData.durationTime;
        endsInTimer.Object.Parent!.SetActive(ending is not null);
        if (ending is { } end)
            endsInTimer.SetTimer(end, () => CloseWhenOfferEnds(end));
    }
}
