namespace Vantor.UI;

/// <summary>The titles that a bidder can get at the end of an auction.</summary>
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
    /// Returns a score for the won car parts. The bidder with the highest score gets the title "automobile star". A car frame counts more than any number of
    /// other parts.
    /// </summary>
    public float GetAutomobileScore() => amountOfFrameItems * 1000 + amountOfPartsItems;
}

/// <summary>The panel that shows one bidder on the podium: the portrait, a title, the number of items, the profit and the experience.</summary>
public partial class AuctionResultDetails : Component
{
    const string ITEMS_FORMAT = "<sprite=55>{0}", PROFIT_FORMAT = "<sprite=0>{0}", EXPERIENCE_FORMAT = "<sprite=7>{0}";

    static readonly Dictionary<AuctionResultsTag, (string Key, bool IsPositive)> tags = new()
    {
        [AuctionResultsTag.COLLECTION_HUNTER] = ("result_tag_collection_hunter", true),
        [AuctionResultsTag.BEST_PROFITER] = ("result_tag_best_profiter", true),
        [AuctionResultsTag.AUTOMOBILE_STAR] = ("result_tag_automobile_star", true),
        [AuctionResultsTag.DUSTMAN] = ("result_tag_dustman", false),
        [AuctionResultsTag.KICKED] = ("result_tag_kicked", false),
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

    AddressableAsset<Picture>? ownPicture;

    public int bidderIndex { get; private set; }
    public int profit { get; private set; }
    public AuctionResultBidderData bidderData { get; private set; } = new(-1);

    RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    protected override void OnDestroyed() => ownPicture?.Release();

    public void Fill(int index)
    {
        bidderIndex = isPlayer ? Gameplay.GetPlayerIndex() : index;
        bidderData = new(bidderIndex);
        nameText.Content = GetBidderName(bidderIndex);
        var units = Gameplay.auctionUnitModels.FindAll(unit => unit.GetBuyer() == bidderIndex);
        SetTexts(itemsTexts, ITEMS_FORMAT, units.Sum(static unit => unit.itemsData.Count).ToString(CultureInfo.InvariantCulture));
        profit = Gameplay.GetBidderResults().Find(result => result.bidderIndex == bidderIndex)?.profit ?? 0;
        SetTexts(profitTexts, PROFIT_FORMAT, HelperConvertAndFormat.FormatNumberWithColor(profit));
        var experience = settingsAuctionExperience.Value.Data
            .CalculateExperience([.. units.Select(static unit => unit.itemsData.Select(static item => item.Definition))],
                Gameplay.BaseExperience, profit, isPlayer ? Gameplay.GetTotalPowerUpsUsed() : 0, Gameplay.selectedAuction.gameplayType);
        if (isPlayer)
            Gameplay.gainedExperience = experience.experience;
        bidderData.profitIndex = experience.profitIndex;
        SetTexts(experienceTexts, EXPERIENCE_FORMAT, HelperConvertAndFormat.FormatNumber(experience.experience));
        foreach (var item in units.Where(static unit => unit.itemViews.IsReady)
            .SelectMany(static unit => unit.GetItemViews()).Select(static view => view.itemData!))
            CountItem(item);
        bidderData.profit = profit;
        bidderData.amountOfKicksReceived = Gameplay.GetBidder(bidderIndex).totalKicksReceived;
    }

    /// <summary>Returns a rival's name, or "you" for the player.</summary>
    internal static string GetBidderName(int bidderIndex) =>
        GameData.Gameplay.characterData.ElementAtOrDefault(bidderIndex) is { } rival
            ? HelperCore.GetLocalizedCharacterName(rival.characterType).GetText()
        : StringTables.Get(TextTables.Auction, "result_you");

    void CountItem(RuntimeItemData item)
    {
        if (item.isTrash)
            bidderData.amountOfTrashItems++;
        if (item.itemConfig is null)
            return;

        if (item.Definition.HasCollection())
            bidderData.amountOfCollectionItems++;
        if (item.Definition.IsFrame())
            bidderData.amountOfFrameItems++;
        if (item.Definition.IsFramePart())
            bidderData.amountOfPartsItems++;
    }

    static void SetTexts(List<Text> texts, string format, string value) =>
        texts.ForEach(text => text.Content = string.Format(CultureInfo.InvariantCulture, format, value));

    public void FillTag(AuctionResultsTag tag)
    {
        var isTagged = tags.TryGetValue(tag, out var title);
        positiveTags.ForEach(tagObject => tagObject.SetActive(isTagged && title.IsPositive));
        negativeTags.ForEach(tagObject => tagObject.SetActive(isTagged && !title.IsPositive));
        bidderData.hasPositiveTag = isTagged && title.IsPositive;
        bidderData.hasDustmanTag = tag == AuctionResultsTag.DUSTMAN;
        if (isTagged)
            (title.IsPositive ? positiveTagTexts : negativeTagTexts).ForEach(text => text.Content = StringTables.Get(TextTables.Auction, title.Key));
    }

    /// <summary>Shows the bidder's portrait. It looks happy only after a profit.</summary>
    public async Task PostFill()
    {
        var isLoss = profit < 1;
        if (isPlayer)
        {
            playerPositiveCase?.SetActive(!isLoss);
            playerNegativeCase?.SetActive(isLoss);
            playerDustmanGameObject?.SetActive(bidderData.hasDustmanTag);
            if (playerPicture is not null)
                ownPicture = await HelperCore.LoadCharacter(playerInfo.Value.Data.avatarIndex, playerPicture, ownPicture,
                    isLoss ? ExpressionType.ANGRY : ExpressionType.HAPPY);
            return;
        }

        if (botCharacter is null || Gameplay.characterData.ElementAtOrDefault(bidderIndex) is not { } character)
            return;

        botCharacter.Object.SetActive(true);
        await botCharacter.FillCharacter(character.characterType,
            HelperCharacter.GetExpressionTypeByInteractionType(
                isLoss ? CharacterInteractionType.BID_MADE_LOSS : CharacterInteractionType.BID_MADE_PROFIT, GameplayType.CLASSIC));
    }
}
