namespace Vantor.UI;

/// <summary>The page with the results of the price quiz: each item with the guessed price, the number of right guesses, and the bonus item.</summary>
public partial class GuessThePriceResultsView : Component
{
    const string GO_TO_HAUL_KEY = "go_to_haul", COLLECT_BONUS_ITEM_KEY = "collect_bonus_item",
        BONUS_ITEM_DESCRIPTION_KEY = "bonus_item_description", TOTAL_GUESSES_FORMAT = "/{0}";

    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<RuntimeGuessThePriceScriptable> guessThePriceScriptable = new();
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> inventoryScriptable = new();
    public AddressableScriptableReference<SettingsAuctionExperienceScriptable> auctionExperienceScriptable = new();
    public AddressableScriptableReference<DatabaseItemsScriptable> databaseItems = new();

    /// <summary>The two rows that show the rounds. The upper row contains the first half.</summary>
    public List<SceneObject> statusLists = [];
    public Text experienceText = null!, hitCountText = null!, totalCountText = null!, continueButtonText = null!, bonusItemDescriptionText = null!;
    public SceneObject experienceGroup = null!, victoryGroup = null!, defeatGroup = null!;

    /// <summary>The marks for the right guesses that the bonus item requires. Those that the player has are ticked.</summary>
    public SceneObject bonusProgressMarks = null!;
    public SceneObject bonusGlow = null!;
    public UICharacter showmaster = null!;
    public UIItemCard bonusItemCard = null!;

    readonly List<GuessThePriceRoundStatusContainer> statusContainers = [];
    RuntimeItemData? rewardItemData;
    bool isLeaving;

    RuntimeGameplayData Gameplay => gameplayScriptable.Value.Data;

    GuessThePriceData Quiz => guessThePriceScriptable.Value.Data;

    public void FillView()
    {
        isLeaving = false;
        FillRounds();

        Gameplay.gainedExperience = CalculateExperience();
        experienceGroup.SetActive(Gameplay.gainedExperience > 0);
        experienceText.Content = HelperConvertAndFormat.FormatNumber(Gameplay.gainedExperience);

        // the right guesses out of all items, such as "3/5"
        hitCountText.Content = HelperConvertAndFormat.FormatNumber(Quiz.correctGuesses);
        totalCountText.Content = string.Format(CultureInfo.InvariantCulture, TOTAL_GUESSES_FORMAT, Gameplay.auctionUnitModels.Count);
        FillBonusItem();
    }

    int CalculateExperience()
    {
        var wonUnits = Gameplay.auctionUnitModels.FindAll(static unit => unit.IsOwnedByPlayer());
        var wonItems = wonUnits.ConvertAll(static unit => unit.itemsData.Select(static item => item.Definition));
        return auctionExperienceScriptable.Value.Data.CalculateExperience([.. wonItems], Gameplay.BaseExperience,
            profit: 0, Gameplay.GetTotalPowerUpsUsed(), Gameplay.selectedAuction.gameplayType).experience;
    }

    void FillRounds()
    {
        statusContainers.ForEach(static card => card.Object.Destroy());
        statusContainers.Clear();

        var guessedUnits = GetGuessedUnits();
        foreach (var (round, unitIndex) in guessedUnits.Index())
        {
            var isInFirstHalf = round * 2 < guessedUnits.Count;
            var rowIndex = isInFirstHalf ? 0 : 1;
            var card = AddRoundCard(statusLists[rowIndex]);

            var unit = (GuessThePriceUnitModel)Gameplay.auctionUnitModels[unitIndex];
            var guessedPrice = unit.GetPaidValue();
            card.FillItem(unit.GetFirstItem());
            card.Fill(Quiz.guessResults[unitIndex], round, guessedPrice, includeCurrencyIcon: true);
            statusContainers.Add(card);
        }
    }

    /// <summary>Returns the indexes of the storage units whose item the player has guessed, in the order of the last guess for each.</summary>
    List<int> GetGuessedUnits()
    {
        var guessedUnits = new List<int>();
        foreach (var unitIndex in Quiz.nonSkippedUnits)
        {
            // an item that was guessed again moves to the end
            guessedUnits.Remove(unitIndex);
            guessedUnits.Add(unitIndex);
        }

        return guessedUnits;
    }

    void FillBonusItem()
    {
        continueButtonText.Content = StringTables.Get(TextTables.Auction, GetContinueKey());
        ShowBonusProgress();
        ShowWhetherBonusIsWon();

        var reward = Gameplay.guessThePriceReward;
        rewardItemData = reward is null ? null : databaseItems.Value.CreateRuntimeItemById(reward.itemConfigId);
        if (rewardItemData is not null)
            bonusItemCard.Fill(rewardItemData).Forget();
    }

    /// <summary>Shows with the title, the showmaster's face and a frame around the bonus item whether the player has won this item.</summary>
    void ShowWhetherBonusIsWon()
    {
        var hasWon = Quiz.HasWonBonusItem();
        var expression = hasWon ? ExpressionType.HAPPY : ExpressionType.SAD;
        bonusGlow.SetActive(hasWon);
        showmaster.FillCharacter(CharacterType.JARROD, expression).Forget();
        victoryGroup.SetActive(hasWon);
        defeatGroup.SetActive(!hasWon);
    }

    /// <summary>Returns the key of the button's text, which says what comes next: the bonus item, loading the won items on the car, or neither.</summary>
    string GetContinueKey()
    {
        if (Quiz.HasWonBonusItem())
            return COLLECT_BONUS_ITEM_KEY;

        var hasWonItems = Quiz.correctGuesses > 0;
        return hasWonItems ? GO_TO_HAUL_KEY : "go_on";
    }

    /// <summary>Shows how many right guesses the bonus item requires, and ticks those that the player has.</summary>
    void ShowBonusProgress()
    {
        var required = Gameplay.selectedAuction.guessThePrice!.reward!.correctGuessesRequired;
        bonusItemDescriptionText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, BONUS_ITEM_DESCRIPTION_KEY), required);

        foreach (var mark in bonusProgressMarks.Children.ToArray())
            mark.Destroy();
        for (var guess = 0; guess < required; guess++)
            AddBonusMark(bonusProgressMarks, isHit: guess < Quiz.correctGuesses);
    }

    /// <summary>Leaves the results. A player who has won the bonus item sees its presentation first.</summary>
    public void Continue()
    {
        if (isLeaving)
            return;

        isLeaving = true;
        if (!Quiz.HasWonBonusItem() || rewardItemData is null)
        {
            FinishResults();
            return;
        }

        // the presentation marks an item of a kind that the player has never had
        rewardItemData.isNew = GameData.Catalog.IsUndiscovered(rewardItemData.itemConfigId);

        // the bonus item already takes a slot in the storage while the player loads the car
        GameData.Haul.quizBonusItem = rewardItemData;
        inventoryScriptable.Value.Data.itemsData.Add(rewardItemData);

        // leaves the results while the presentation still covers them, so that they don't light up again
        Send(new TriggerItemsPresentation([rewardItemData], onClosing: FinishResults, openByEvent: true, isPlayer: true));
    }

    static void FinishResults() => Send(new OnGameplayResultsFinished());
}
