namespace Vantor.UI;

/// <summary>The page that shows the profit or loss of the player or the rival who bought a storage unit.</summary>
public partial class UnitResultsView : Component
{
    const int MaxItems = 7;

    public UIPage resultsPage = null!;

    /// <summary>Shows and hides the dark background of the page.</summary>
    BaseTransition backgroundTransition = null!;
    public AuctionResultUpdatableValue profitUpdatableValue = null!;
    public AddressableScriptableReference<SettingsAuctionExperienceScriptable> auctionExperienceScriptable = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AddressableScriptableReference<RuntimePlayerInfoScriptable> playerInfo = new();

    public List<SceneObject> profitGameObjects = [];

    /// <summary>The sounds for the result: one for a loss, then one for each profit range.</summary>
    public List<PlayAudioData> profitSounds = [];
    public Graphic lightBoxShadow = null!;
    public Colour defaultShadowColor = Colour.FromHex("FFD75E"), lossShadowColor = Colour.FromHex("C5352B");
    public PlayAudioData accountSound = new() { audioClip = AudioList.AUCTION_CLOSE_ACCOUNTING };

    /// <summary>The text about the result of a rival.</summary>
    public Text rivalResultText = null!;

    /// <summary>The text that says who bought the storage unit.</summary>
    public Text buyerText = null!;

    /// <summary>The text that says what the storage unit cost and what it was worth.</summary>
    public Text costAndWorthText = null!;

    /// <summary>The heading above the storage unit's items.</summary>
    public Text itemsHeadingText = null!;

    /// <summary>The rival's comment on the result.</summary>
    public Text commentText = null!;
    public UICharacter rivalPicture = null!;
    public Image playerPicture = null!;
    public SceneObject commentBalloon = null!;
    public ItemPictureRow itemPictures = null!;

    /// <summary>The asset with the player's picture. It is released when another one is loaded.</summary>
    AddressableAsset<Picture>? portraitAsset;
    bool isOwnedByPlayer = true;

    /// <summary>The texts about the player's result: one for a loss, then one for each profit range.</summary>
    List<SceneObject> PlayerResultTexts => profitGameObjects;

    protected override void OnDestroyed() => portraitAsset?.Release();

    /// <summary>Shows the dark background at once, while something else still covers the storage unit. The page must open soon after.</summary>
    public void ShowBackground() => backgroundTransition.SetState(true);

    /// <summary>Opens the page and shows the buyer's profit. Call <see cref="ShowBuyer"/> first, because the texts depend on who the buyer is.</summary>
    public void FillAndOpen(int profitValue)
    {
        resultsPage.DoPageOpen();
        ShowResultText(profitValue);

        // the number counts up or down from 0
        profitUpdatableValue.Reset();
        profitUpdatableValue.SetValue(profitValue);
        Send(new TriggerAudio(profitSounds[GetResultIndex(profitValue)]));

        // the light behind the board has another colour for a loss
        var hasProfit = profitValue > 0;
        lightBoxShadow.Tint = hasProfit ? defaultShadowColor : lossShadowColor;
        if (hasProfit)
            Send(new TriggerAudio(accountSound));
    }

    /// <summary>Returns the index of the text and of the sound for a result: 0 for a loss, then one for each profit range.</summary>
    int GetResultIndex(int profit)
    {
        // -1 for a loss
        var profitRange = auctionExperienceScriptable.Value.Data.CalculateProfitIndex(profit).Index;
        return Math.Min(profitRange + 1, resultTextsAndSounds.Length - 1);
    }

    /// <summary>Shows the text for the player's result, or the one for a rival's result. Hides all others.</summary>
    void ShowResultText(int profit)
    {
        var playerTextIndex = GetResultIndex(profit);
        foreach (var (index, text) in PlayerResultTexts.Index())
            text.SetActive(isOwnedByPlayer && index == playerTextIndex);

        var rivalText = GetText(profit > 0 ? "rival_won" : "rival_lost");
        rivalResultText.Content = isOwnedByPlayer ? "" : rivalText;
    }

    /// <summary>Shows who bought the storage unit, and its most valuable items.</summary>
    /// <param name="comment">The rival's comment, or null if there is none.</param>
    public async Task ShowBuyer(GameplayUnitModel unit, string? comment)
    {
        isOwnedByPlayer = unit.IsOwnedByPlayer();
        var hasProfit = unit.GetProfit() > 0;
        ShowTexts(unit, hasProfit);
        itemPictures.ShowItems(unit.itemsData);

        // only rivals make comments
        playerPicture.Object.SetActive(isOwnedByPlayer);
        rivalPicture.Object.SetActive(!isOwnedByPlayer);
        commentBalloon.SetActive(!isOwnedByPlayer && comment is not null);
        commentText.Content = comment ?? "";

        var mood = hasProfit ? ExpressionType.HAPPY : ExpressionType.ANGRY;
        if (isOwnedByPlayer)
            await ShowPlayerPicture(mood);
        else
            await ShowRivalPicture(rivalIndex: unit.GetBuyer(), mood);
    }

    async Task ShowPlayerPicture(ExpressionType mood) =>
        portraitAsset = await HelperCore.LoadCharacter(playerInfo.Value.Data.avatarIndex, playerPicture, portraitAsset, mood);

    async Task ShowRivalPicture(int rivalIndex, ExpressionType mood)
    {
        var rival = runtimeGameplay.Value.Data.characterData.ElementAtOrDefault(rivalIndex);
        if (rival is not null)
            await rivalPicture.FillCharacter(rival.characterType, mood);
    }

    /// <summary>Shows texts about the buyer, the price and the value of the storage unit, and a heading for its items.</summary>
    void ShowTexts(GameplayUnitModel unit, bool hasProfit)
    {
        var buyerKey = (isOwnedByPlayer, hasProfit) switch
        {
            (true, true) => "unit_you_make",
            (true, false) => "unit_you_lose",
            (false, true) => "unit_rival_makes",
            (false, false) => "unit_rival_loses",
        };
        var buyerName = AuctionResultDetails.GetBidderName(unit.GetBuyer());
        buyerText.Content = TextFormat.FillPlaceholders(GetText(buyerKey), buyerName);

        var coinIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.SC);
        var cost = $"{GetText("unit_paid")} {coinIcon}{HelperConvertAndFormat.FormatNumber(unit.GetPaidValue())}";
        var worth = $"{GetText("unit_worth")} {coinIcon}{HelperConvertAndFormat.FormatNumber(unit.GetOwnedValue())}";
        costAndWorthText.Content = $"{cost}      {worth}";
        itemsHeadingText.Content = GetText(isOwnedByPlayer ? "unit_was_yours" : "unit_was_missed");
    }

    static string GetText(string key) => StringTables.Get(TextTables.Auction, key);
}
