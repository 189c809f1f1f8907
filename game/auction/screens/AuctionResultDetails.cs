namespace Vantor.UI;

/// <summary>The tags that a bidder can get at the end of an auction, such as "best profiter".</summary>
public enum AuctionResultsTag
{
    NONE = -1,
    COLLECTION_HUNTER = 0,
    BEST_PROFITER = 1,
    AUTOMOBILE_STAR = 2,
    DUSTMAN = 3,
    KICKED = 4,
    LENGTH = 5,
}

/// <summary>The numbers by which the bidders are compared at the end of an auction.</summary>
public class AuctionResultBidderData(int bidderIndex)
{
    public int bidderIndex = bidderIndex;
    public int amountOfCollectionItems, amountOfFrameItems, amountOfPartsItems, amountOfTrashItems, amountOfKicksReceived;
    public int profit;

    /// <summary>The index of the profit range in which the bidder's profit lies; -1 below the first range.</summary>
    public int profitIndex = -1;
    public bool hasPositiveTag, hasDustmanTag, isBestProfiter;

    /// <summary>
    /// Returns a score for the won car parts. The bidder with the highest score gets the tag "automobile star". A car frame counts more than any number of
    /// other parts.
    /// </summary>
    public float GetAutomobileScore() => amountOfFrameItems * 1000 + amountOfPartsItems;
}

/// <summary>The panel that shows one bidder on the podium: the portrait, a tag, the number of items, the profit and the experience.</summary>
public partial class AuctionResultDetails : Component
{
    const string ITEMS_FORMAT = "<sprite=55>{0}", PROFIT_FORMAT = "<sprite=0>{0}", EXPERIENCE_FORMAT = "<sprite=7>{0}";

    static readonly Dictionary<AuctionResultsTag, (string Key, bool IsPositive)> tags = new()
    {
        [AuctionResultsTag.COLLECTION_HUNTER] = ("result_tag_collection_hunter", IsPositive: true),
        [AuctionResultsTag.BEST_PROFITER] = ("result_tag_best_profiter", IsPositive: true),
        [AuctionResultsTag.AUTOMOBILE_STAR] = ("result_tag_automobile_star", IsPositive: true),
        [AuctionResultsTag.DUSTMAN] = ("result_tag_dustman", IsPositive: false),
        [AuctionResultsTag.KICKED] = ("result_tag_kicked", IsPositive: false),
    };

    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AddressableScriptableReference<SettingsAuctionExperienceScriptable> settingsAuctionExperience = new();
    public AddressableScriptableReference<RuntimePlayerInfoScriptable> playerInfo = new();

    public List<Text> itemsTexts = [], profitTexts = [], experienceTexts = [];
    public UICharacter? botCharacter;

    /// <summary>The player's own portrait; null on the panel of a rival.</summary>
    public Image? playerPicture;
    public List<SceneObject> positiveTags = [], negativeTags = [];
    public List<Text> positiveTagTexts = [], negativeTagTexts = [];
    public SceneObject? playerPositiveCase, playerNegativeCase, playerDustmanGameObject;
    public bool isPlayer;

    /// <summary>The asset with the player's picture. It is released when another one is loaded.</summary>
    AddressableAsset<Picture>? portraitAsset;

    public int bidderIndex { get; private set; }
    public int profit { get; private set; }
    public AuctionResultBidderData bidderData { get; private set; } = new(-1);

    RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    protected override void OnDestroyed() => portraitAsset?.Release();

    /// <summary>Shows the result of a bidder, and counts what the bidders' tags depend on.</summary>
    public void Fill(int rivalIndex)
    {
        bidderIndex = isPlayer ? Gameplay.GetPlayerIndex() : rivalIndex;
        bidderData = new(bidderIndex);
        nameText.Content = GetBidderName(bidderIndex);

        var boughtUnits = Gameplay.auctionUnitModels.FindAll(unit => unit.GetBuyer() == bidderIndex);
        var itemCount = boughtUnits.Sum(static unit => unit.itemsData.Count);
        SetTexts(itemsTexts, ITEMS_FORMAT, itemCount.ToString(CultureInfo.InvariantCulture));

        var ownResult = Gameplay.GetBidderResults().Find(result => result.bidderIndex == bidderIndex);
        profit = ownResult?.profit ?? 0;
        SetTexts(profitTexts, PROFIT_FORMAT, HelperConvertAndFormat.FormatNumberWithColor(profit));
        ShowExperience(boughtUnits);
        CountForTags(boughtUnits);
    }

    /// <summary>Counts what the bidders are compared by when they get their tags.</summary>
    void CountForTags(List<GameplayUnitModel> boughtUnits)
    {
        bidderData.profit = profit;
        bidderData.amountOfKicksReceived = Gameplay.GetBidder(bidderIndex).totalKicksReceived;

        // leaves out storage units whose items are still loading
        var loadedUnits = boughtUnits.FindAll(static unit => unit.itemViews.IsReady);
        foreach (var itemView in loadedUnits.SelectMany(static unit => unit.GetItemViews()))
            CountItem(itemView.itemData!);
    }

    /// <summary>Shows the experience that the bidder gets. It depends on the bought storage units and the profit.</summary>
    void ShowExperience(List<GameplayUnitModel> boughtUnits)
    {
        var itemsOfUnits = boughtUnits.Select(static unit => unit.itemsData.Select(static item => item.Definition));
        var usedPowerUpCount = isPlayer ? Gameplay.GetTotalPowerUpsUsed() : 0;
        var result = settingsAuctionExperience.Value.Data
            .CalculateExperience([.. itemsOfUnits], Gameplay.BaseExperience, profit, usedPowerUpCount, Gameplay.selectedAuction.gameplayType);
        SetTexts(experienceTexts, EXPERIENCE_FORMAT, HelperConvertAndFormat.FormatNumber(result.experience));

        // the player receives this amount when leaving the page
        if (isPlayer)
            Gameplay.gainedExperience = result.experience;

        // the sound that opens the page depends on the range in which the player's profit lies
        bidderData.profitIndex = result.profitIndex;
    }

    /// <summary>Returns a rival's name, or "you" for the player.</summary>
    internal static string GetBidderName(int bidderIndex)
    {
        var rival = GameData.Gameplay.characterData.ElementAtOrDefault(bidderIndex);
        return rival is null
            ? StringTables.Get(TextTables.Auction, "result_you")
            : HelperCore.GetLocalizedCharacterName(rival.characterType).GetText();
    }

    void CountItem(RuntimeItemData item)
    {
        if (item.isTrash)
            bidderData.amountOfTrashItems++;

        // without a configuration, nothing else is known about the item
        if (item.itemConfig is null)
            return;

        var definition = item.Definition;
        if (definition.HasCollection())
            bidderData.amountOfCollectionItems++;
        if (definition.IsFrame())
            bidderData.amountOfFrameItems++;
        if (definition.IsFramePart())
            bidderData.amountOfPartsItems++;
    }

    static void SetTexts(List<Text> texts, string format, string value) =>
        texts.ForEach(text => text.Content = string.Format(CultureInfo.InvariantCulture, format, value));

    /// <summary>Shows the bidder's tag on the sign for positive or on the one for negative tags. Hides both signs if the bidder has no tag.</summary>
    public void FillTag(AuctionResultsTag tag)
    {
        bidderData.hasDustmanTag = tag == AuctionResultsTag.DUSTMAN;

        var hasTag = tags.TryGetValue(tag, out var tagText);
        var isPositive = hasTag && tagText.IsPositive;
        var isNegative = hasTag && !tagText.IsPositive;
        bidderData.hasPositiveTag = isPositive;
        positiveTags.ForEach(sign => sign.SetActive(isPositive));
        negativeTags.ForEach(sign => sign.SetActive(isNegative));
        if (!hasTag)
            return;

        var signTexts = isPositive ? positiveTagTexts : negativeTagTexts;
        foreach (var text in signTexts)
            text.Content = StringTables.Get(TextTables.Auction, tagText.Key);
    }

    /// <summary>Shows the bidder's portrait. It looks happy only after a profit.</summary>
    public Task PostFill()
    {
        var hasProfit = profit >= 1;
        return isPlayer ? ShowPlayer(hasProfit) : ShowRival(hasProfit);
    }

    /// <summary>Shows the player's portrait in a light whose colour depends on the result.</summary>
    async Task ShowPlayer(bool hasProfit)
    {
        playerPositiveCase?.SetActive(hasProfit);
        playerNegativeCase?.SetActive(!hasProfit);
        playerDustmanGameObject?.SetActive(bidderData.hasDustmanTag);
        if (playerPicture is null)
            return;

        var expression = hasProfit ? ExpressionType.HAPPY : ExpressionType.ANGRY;
        portraitAsset = await HelperCore.LoadCharacter(playerInfo.Value.Data.avatarIndex, playerPicture, portraitAsset, expression);
    }

    async Task ShowRival(bool hasProfit)
    {
        var rival = Gameplay.characterData.ElementAtOrDefault(bidderIndex);
        if (botCharacter is null || rival is null)
            return;

        var interaction = hasProfit ? CharacterInteractionType.BID_MADE_PROFIT : CharacterInteractionType.BID_MADE_LOSS;
        var expression = HelperCharacter.GetExpressionTypeByInteractionType(interaction, GameplayType.CLASSIC);
        botCharacter.Object.SetActive(true);
        await botCharacter.FillCharacter(rival.characterType, expression);
    }
}
