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

    static readonly Dictionary<AuctionResultsTag, string>
        positiveTagKeys = new()
        {
            [AuctionResultsTag.COLLECTION_HUNTER] = "result_tag_collection_hunter",
            [AuctionResultsTag.BEST_PROFITER] = "result_tag_best_profiter",
            [AuctionResultsTag.AUTOMOBILE_STAR] = "result_tag_automobile_star",
        },
        negativeTagKeys = new()
        {
            [AuctionResultsTag.DUSTMAN] = "result_tag_dustman",
            [AuctionResultsTag.KICKED] = "result_tag_kicked",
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

    /// <summary>The golden light in which the player stands after a profit.</summary>
    SceneObject? ProfitLight => playerPositiveCase;

    /// <summary>The pale light in which the player stands without a profit.</summary>
    SceneObject? LossLight => playerNegativeCase;

    /// <summary>The picture beside a player with the tag "dustman"; null if the panel has none.</summary>
    SceneObject? DustmanPicture => playerDustmanGameObject;

    /// <summary>The asset with the player's picture. It is released when another one is loaded.</summary>
    AddressableAsset<Picture>? portraitAsset;

    public int bidderIndex { get; private set; }
    public int profit { get; private set; }
    public AuctionResultBidderData bidderData { get; private set; } = new(-1);

    RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    protected override void OnDestroyed() => portraitAsset?.Release();

    /// <summary>Shows the result of a bidder, and counts what the bidders' tags depend on.</summary>
    /// <param name="rivalIndex">The index of the bidder, if this is the panel of a rival. The player's panel always shows the player.</param>
    public void Fill(int rivalIndex)
    {
        bidderIndex = isPlayer ? Gameplay.GetPlayerIndex() : rivalIndex;
        bidderData = new AuctionResultBidderData(bidderIndex);
        nameText.Content = GetBidderName(bidderIndex);

        var boughtUnits = Gameplay.auctionUnitModels.FindAll(unit => unit.GetBuyer() == bidderIndex);
        var itemCount = boughtUnits.Sum(static unit => unit.itemsData.Count);
        SetTexts(itemsTexts, ITEMS_FORMAT, itemCount.ToString(CultureInfo.InvariantCulture));

        var ownResult = Gameplay.GetBidderResults().Find(result => result.bidderIndex == bidderIndex);
        profit = ownResult?.profit ?? 0;
        SetTexts(profitTexts, PROFIT_FORMAT, HelperConvertAndFormat.FormatNumberWithColor(profit));

        var earned = CalculateExperience(boughtUnits);
        SetTexts(experienceTexts, EXPERIENCE_FORMAT, HelperConvertAndFormat.FormatNumber(earned.experience));
        StoreExperience(earned);
        CountForTags(boughtUnits);
    }

    /// <summary>Stores the player's new experience, which is added when the player leaves the page, and the range of the profit, which decides the sound that
    /// opens the page.</summary>
    void StoreExperience(AuctionExperienceData earned)
    {
        if (isPlayer)
            Gameplay.gainedExperience = earned.experience;
        bidderData.profitIndex = earned.profitIndex;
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

    /// <summary>Calculates the experience that the bidder gets for the bought storage units and the profit.</summary>
    AuctionExperienceData CalculateExperience(List<GameplayUnitModel> boughtUnits)
    {
        var itemsOfUnits = boughtUnits.Select(static unit => unit.itemsData.Select(static item => item.Definition));
        var usedPowerUpCount = isPlayer ? Gameplay.GetTotalPowerUpsUsed() : 0;
        return settingsAuctionExperience.Value.Data
            .CalculateExperience([.. itemsOfUnits], Gameplay.BaseExperience, profit, usedPowerUpCount, Gameplay.selectedAuction.gameplayType);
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

    /// <summary>Gives the bidder a tag, and shows it on the sign for positive tags or on the one for negative tags.</summary>
    public void FillTag(AuctionResultsTag tag)
    {
        bidderData.hasDustmanTag = tag == AuctionResultsTag.DUSTMAN;
        bidderData.hasPositiveTag = positiveTagKeys.ContainsKey(tag);
        ShowOnSign(positiveTags, positiveTagTexts, positiveTagKeys.GetValueOrDefault(tag));
        ShowOnSign(negativeTags, negativeTagTexts, negativeTagKeys.GetValueOrDefault(tag));
    }

    /// <summary>Shows a text on a sign, or hides the sign if there is no text for it.</summary>
    static void ShowOnSign(List<SceneObject> signParts, List<Text> texts, string? textKey)
    {
        signParts.ForEach(part => part.SetActive(textKey is not null));
        if (textKey is null)
            return;

        foreach (var text in texts)
            text.Content = StringTables.Get(TextTables.Auction, textKey);
    }

    /// <summary>Shows the bidder's portrait. It looks happy and hops only after a profit.</summary>
    public Task PostFill()
    {
        // the step of the podium covers the lower edge of the portrait also during the hops
        const int hopCount = 8;
        const float hopHeight = 36;
        var hasProfit = profit >= 1;
        if (hasProfit)
            place.TweenCheering(hopCount, hopHeight, stretch: 0);
        return isPlayer ? ShowPlayer(hasProfit) : ShowRival(hasProfit);
    }

    /// <summary>Shows the player's portrait, in a light whose colour depends on the result.</summary>
    async Task ShowPlayer(bool hasProfit)
    {
        ProfitLight?.SetActive(hasProfit);
        LossLight?.SetActive(!hasProfit);
        DustmanPicture?.SetActive(bidderData.hasDustmanTag);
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
