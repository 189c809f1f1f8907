namespace Vantor.UI;

/// <summary>The page that shows the profit or loss of the player or the rival who bought a storage unit.</summary>
public partial class UnitResultsView : Component
{
    const int MaxItems = 7;

    public UIPage resultsPage = null!;
    public AuctionResultUpdatableValue profitUpdatableValue = null!;
    public AddressableScriptableReference<SettingsAuctionExperienceScriptable> auctionExperienceScriptable = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AddressableScriptableReference<RuntimePlayerInfoScriptable> playerInfo = new();

    /// <summary>The texts about the player's result: one for a loss, then one for each profit range.</summary>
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

    AddressableAsset<Picture>? playerPortrait;
    bool isOwnedByPlayer = true;

    protected override void OnDestroyed() => playerPortrait?.Release();

    /// <summary>Opens the page and shows the profit. Call <see cref="ShowBuyer"/> before.</summary>
    public void FillAndOpen(int profitValue)
    {
        resultsPage.DoPageOpen();
        profitUpdatableValue.Reset();
        profitUpdatableValue.SetValue(profitValue);
        ShowResultText(profitValue);

        var soundIndex = Math.Min(GetResultIndex(profitValue), profitSounds.Count - 1);
        Send(new TriggerAudio(profitSounds[soundIndex]));

        // a profit has another colour than a loss, and a second sound
        var hasProfit = profitValue >= 1;
        lightBoxShadow.Tint = hasProfit ? defaultShadowColor : lossShadowColor;
        if (hasProfit)
            Send(new TriggerAudio(accountSound));
    }

    /// <summary>Returns 0 for a loss, and the number of the profit range otherwise. These are the indices of the texts and sounds.</summary>
    int GetResultIndex(int profit) => auctionExperienceScriptable.Value.Data.CalculateProfitIndex(profit).Index + 1;

    void ShowResultText(int profit)
    {
        var playerTextIndex = Math.Min(GetResultIndex(profit), profitGameObjects.Count - 1);
        foreach (var (index, textObject) in profitGameObjects.Index())
            textObject.SetActive(isOwnedByPlayer && index == playerTextIndex);

        var rivalText = GetText(profit >= 1 ? "rival_won" : "rival_lost");
        rivalResultText.Content = isOwnedByPlayer ? "" : rivalText;
    }

    /// <summary>Shows who bought the storage unit, and its most valuable items.</summary>
    /// <param name="comment">The rival's comment, or null if there is none.</param>
    public async Task ShowBuyer(GameplayUnitModel unit, string? comment)
    {
        isOwnedByPlayer = unit.IsOwnedByPlayer();
        var hasProfit = unit.GetProfit() >= 1;
        ShowTexts(unit, hasProfit);
        itemPictures.ShowItems(unit.itemsData);

        // shows the picture of the buyer: the player, or a rival with a comment
        playerPicture.Object.SetActive(isOwnedByPlayer);
        rivalPicture.Object.SetActive(!isOwnedByPlayer);
        commentBalloon.SetActive(!isOwnedByPlayer && comment is not null);
        commentText.Content = comment ?? "";

        var mood = hasProfit ? ExpressionType.HAPPY : ExpressionType.ANGRY;
        if (isOwnedByPlayer)
            playerPortrait = await HelperCore.LoadCharacter(playerInfo.Value.Data.avatarIndex, playerPicture, playerPortrait, mood);
        else if (runtimeGameplay.Value.Data.characterData.ElementAtOrDefault(unit.GetBuyer()) is { } character)
            await rivalPicture.FillCharacter(character.characterType, mood);
    }

    void ShowTexts(GameplayUnitModel unit, bool hasProfit)
    {
        var buyerKey = (isOwnedByPlayer, hasProfit) switch
        {
            (true, true) => "unit_you_make",
            (true, false) => "unit_you_lose",
            (false, true) => "unit_rival_makes",
            (false, false) => "unit_rival_loses",
        };
        buyerText.Content = TextFormat.FillPlaceholders(GetText(buyerKey), AuctionResultDetails.GetBidderName(unit.GetBuyer()));

        var cost = $"{GetText("unit_paid")} <sprite=0>{HelperConvertAndFormat.FormatNumber(unit.GetPaidValue())}";
        var worth = $"{GetText("unit_worth")} <sprite=0>{HelperConvertAndFormat.FormatNumber(unit.GetOwnedValue())}";
        costAndWorthText.Content = $"{cost}      {worth}";
        itemsHeadingText.Content = GetText(isOwnedByPlayer ? "unit_was_yours" : "unit_was_missed");
    }

    static string GetText(string key) => StringTables.Get(TextTables.Auction, key);
}
