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

    public void FillAndOpen(int profitValue)
    {
        resultsPage.DoPageOpen();
        profitUpdatableValue.Reset();
        profitUpdatableValue.SetValue(profitValue);
        var profitRange = auctionExperienceScriptable.Value.Data.CalculateProfitIndex(profitValue).Index + 1;
        var textIndex = Math.Min(profitRange, profitGameObjects.Count - 1);
        foreach (var (index, textObject) in profitGameObjects.Index())
            textObject.SetActive(isOwnedByPlayer && index == textIndex);
        rivalResultText.Content = isOwnedByPlayer ? "" : StringTables.Get(TextTables.Auction, profitValue < 1 ? "rival_lost" : "rival_won");
        Send(new TriggerAudio(profitSounds[Math.Min(profitRange, profitSounds.Count - 1)]));
        lightBoxShadow.Tint = profitValue >= 1 ? defaultShadowColor : lossShadowColor;
        if (profitValue >= 1)
            Send(new TriggerAudio(accountSound));
    }

    /// <summary>Shows who bought the storage unit, and its most valuable items.</summary>
    /// <param name="comment">The rival's comment, or null if there is none.</param>
    public async Task ShowBuyer(GameplayUnitModel unit, string? comment)
    {
        isOwnedByPlayer = unit.IsOwnedByPlayer();
        var isLoss = unit.GetProfit() < 1;
        var name = AuctionResultDetails.GetBidderName(unit.GetBuyer());
        buyerText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, (isOwnedByPlayer, isLoss) switch
        {
            (true, false) => "unit_you_make",
            (true, true) => "unit_you_lose",
            (false, false) => "unit_rival_makes",
            _ => "unit_rival_loses",
        }), name);
        costAndWorthText.Content = $"{Say("unit_paid")} <sprite=0>{HelperConvertAndFormat.FormatNumber(unit.GetPaidValue())}      "
            + $"{Say("unit_worth")} <sprite=0>{HelperConvertAndFormat.FormatNumber(unit.GetOwnedValue())}";
        itemsHeadingText.Content = Say(isOwnedByPlayer ? "unit_was_yours" : "unit_was_missed");
        itemPictures.ShowItems(unit.itemsData);
        playerPicture.Object.SetActive(isOwnedByPlayer);
        rivalPicture.Object.SetActive(!isOwnedByPlayer);
        commentBalloon.SetActive(!isOwnedByPlayer && comment is not null);
        commentText.Content = comment ?? "";
        var mood = isLoss ? ExpressionType.ANGRY : ExpressionType.HAPPY;
        if (isOwnedByPlayer)
            playerPortrait = await HelperCore.LoadCharacter(playerInfo.Value.Data.avatarIndex, playerPicture, playerPortrait, mood);
        else if (runtimeGameplay.Value.Data.characterData.ElementAtOrDefault(unit.GetBuyer()) is { } character)
            await rivalPicture.FillCharacter(character.characterType, mood);

        static string Say(string key) => StringTables.Get(TextTables.Auction, key);
    }
}
