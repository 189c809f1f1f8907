namespace Vantor.UI;

/// <summary>The screen of the price quiz: four prices to choose from, the rounds so far, and a showmaster who reacts to each guess.</summary>
public partial class GuessThePriceGameplayView : GameplayView
{
    const string PRICE_TEXT_FORMAT = "<sprite=0> {0}", PRIZE_PROGRESS_FORMAT = "{0}/{1}";

    public AddressableScriptableReference<RuntimeGuessThePriceScriptable> guessThePriceScriptable = new();
    public Text currentUnitText = null!, prizeProgressText = null!, questionText = null!;
    public List<SceneObject> priceButtons = [];
    public List<Text> priceTexts = [];
    public List<RemoveChoiceAnimation> removeChoiceAnimations = [];
    public UIPage uiPage = null!;
    public List<GuessThePriceRoundStatusContainer> roundStatusList = [];
    public UICharacter showmaster = null!;

    /// <summary>The coloured areas over the prices. They show whether the chosen price was right.</summary>
    public List<BoxGraphic> resultOverlays = [];

    const float ReactionSeconds = 1.3f;

    /// <summary>How far the showmaster jumps after a right guess, in layout units.</summary>
    const float JumpHeight = 30;

    /// <summary>How far the showmaster sinks down after a wrong guess, in layout units.</summary>
    const float SinkDepth = 46;

    readonly Listeners listeners = new();
    Confetti confetti = null!;
    bool hasChosenPrice;

    /// <summary>True if the player has tapped on the screen since the current power-up was used.</summary>
    bool hasTappedDuringPowerUp;

    GuessThePriceData Quiz => guessThePriceScriptable.Value.Data;

    protected override void OnCreated()
    {
        Quiz.gameplayView = this;
        Quiz.correctGuesses = 0;
        ShowRoundNumber(0);
        UpdatePrizeProgress();
        listeners.Add<OnPowerUpFinished>(_ => GuardPricesAfterPowerUp());
    }

    /// <summary>
    /// Lets the prices ignore taps for a moment if the player has tapped during a power-up. The player may still be tapping to skip its animation, and would
    /// otherwise choose a price without having seen the hint.
    /// </summary>
    void GuardPricesAfterPowerUp()
    {
        if (hasTappedDuringPowerUp)
            priceButtons.ForEach(static button => button.Get<ButtonUI>()!.tapGuard!.Restart());
        hasTappedDuringPowerUp = false;
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        if (Quiz.gameplayView == this)
            Quiz.gameplayView = null;
    }

    protected override void OnStep()
    {
        var hasJustTapped = World.Input.Touches is [{ State: TouchState.Began }, ..];
        if (hasJustTapped && Gameplay.isUsingPowerUp)
            hasTappedDuringPowerUp = true;
    }

    /// <summary>
    /// Lets the showmaster raise the hammer and jump for joy, because the first item is about to appear. Before the other items, the showmaster still reacts to the
    /// last guess.
    /// </summary>
    public void AnnounceRound()
    {
        var isFirstItem = Quiz.nonSkippedUnits.Count == 0;
        if (!isFirstItem)
            return;

        ShowExpression(ExpressionType.HAPPY);
        AnimateShowmaster(AnimateJumps);
    }

    /// <summary>Prepares the screen for a new round.</summary>
    public void UpdateVisuals(int roundIndex)
    {
        ShowRoundNumber(roundIndex);
        questionText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, "quiz_question"), Quiz.currentItem.GetItemName());
        UpdatePrices();
        UpdateRoundStatus(roundIndex, GuessThePriceRoundStatus.PLAYING);
        UpdatePrizeProgress();
        ShowExpression(ExpressionType.NEUTRAL);
    }

    void ShowRoundNumber(int roundIndex) =>
        currentUnitText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, "quiz_round"), roundIndex + 1);

    public void UpdatePrices()
    {
        foreach (var (index, price) in Quiz.priceChoices.Index())
        {
            priceTexts[index].Content = string.Format(CultureInfo.InvariantCulture, PRICE_TEXT_FORMAT, HelperConvertAndFormat.FormatNumber(price));
            priceButtons[index].SetActive(true);
            resultOverlays[index].Object.SetActive(false);
        }
    }

    public void UpdateRoundStatus(int roundIndex, GuessThePriceRoundStatus status, int guessedPrice = 0) =>
        roundStatusList[roundIndex].Fill(status, roundIndex, guessedPrice, includeCurrencyIcon: false);

    public void UpdatePrizeProgress()
    {
        var required = Gameplay.selectedAuction.guessThePrice!.reward!.correctGuessesRequired;
        prizeProgressText.Content = string.Format(CultureInfo.InvariantCulture, PRIZE_PROGRESS_FORMAT, Math.Min(Quiz.correctGuesses, required), required);
    }

    /// <summary>Chooses a price. Only the first choice of a round counts.</summary>
    public void ChoosePrice(int index)
    {
        if (hasChosenPrice || Gameplay.isUsingPowerUp)
            return;

        hasChosenPrice = true;
        Quiz.chosenOption = index;
        Quiz.IsItemSkipped = false; // the last item may have been skipped
        Send(new OnGuessThePriceOptionChosen());
    }

    public void ShowPage()
    {
        hasChosenPrice = false;
        uiPage.DoPageOpen();
        ShowExpression(ExpressionType.THOUGHTFUL);
    }

    public void HidePage()
    {
        uiPage.DoPageClose();

        // after a wrong guess, the showmaster straightens up while the view leaves the item
        var hasSunkDown = showmaster.Rect.AnchoredPosition.Y < 0;
        if (hasSunkDown)
            AnimateShowmaster(progress => AnimateSinking(1 - progress));
    }

    /// <summary>Plays the sounds at the start of a round: a signal, and an audience that falls silent.</summary>
    public void PlayStartFeedback()
    {
        HelperCore.TriggerAudio(AudioList.GUESS_THE_PRICE_START);
        HelperCore.TriggerAudio(AudioList.GUESS_THE_PRICE_HUSH);
    }

    /// <summary>
    /// Colours the chosen price green or red and plays the reactions to the guess. The right price stays hidden, because the player may guess again.
    /// </summary>
    public void PlayGuessFeedbacks(bool correct)
    {
        ColourPriceByResult(Quiz.chosenOption, correct);
        var chosenButton = priceButtons[Quiz.chosenOption];
        if (correct)
            CelebrateRightGuess(chosenButton);
        else
            RegretWrongGuess(chosenButton);
    }

    /// <summary>Shows the prices again, with the right one in green. They no longer react to taps.</summary>
    public void ShowRightPrice()
    {
        ColourPriceByResult(Quiz.priceChoices.IndexOf(Quiz.currentItem.price), isRight: true);
        uiPage.DoPageOpen();
    }

    void CelebrateRightGuess(SceneObject chosenButton)
    {
        chosenButton.TweenRotationSwing(firstSwingDegrees: new(0, 0, 5), seconds: 0.6f);
        HelperCore.TriggerAudio(AudioList.GUESS_THE_PRICE_CORRECT);
        HelperCore.TriggerAudio(AudioList.GUESS_THE_PRICE_APPLAUSE);
        ShowExpression(ExpressionType.HAPPY);
        confetti.Play();
        AnimateShowmaster(AnimateJumps);
    }

    void RegretWrongGuess(SceneObject chosenButton)
    {
        chosenButton.TweenPositionShake(seconds: 0.45f, maxOffset: new(12, 0, 0), joltsPerSecond: 20);
        HelperCore.TriggerAudio(AudioList.GUESS_THE_PRICE_WRONG);
        HelperCore.TriggerAudio(AudioList.GUESS_THE_PRICE_SIGH);
        ShowExpression(ExpressionType.AWFUL);
        AnimateShowmaster(AnimateSinking);
    }

    public void StopGuessFeedbacks() => ShowExpression(ExpressionType.NEUTRAL);

    /// <param name="showAtProgress">Moves the showmaster to a point of the animation, from 0 at its start to 1 at its end.</param>
    void AnimateShowmaster(Action<float> showAtProgress)
    {
        World.Tweens.Kill(showmaster);
        showmaster.TweenValue(static () => 0f, 1, showAtProgress, ReactionSeconds);
    }

    /// <summary>Makes the showmaster jump three times, each time lower.</summary>
    void AnimateJumps(float progress)
    {
        var height = JumpHeight * (1 - progress) * MathF.Abs(MathF.Sin(progress * MathF.PI * 3));
        var degrees = 5 * (1 - progress) * MathF.Sin(progress * MathF.PI * 6);
        MoveShowmaster(height, degrees);
    }

    /// <summary>Makes the showmaster sink down quickly, and lean to the side.</summary>
    void AnimateSinking(float progress)
    {
        // the showmaster has sunk down before the leaning ends
        var sinkProgress = MathF.Min(1, progress * 1.6f);
        MoveShowmaster(height: -SinkDepth * MathF.Sin(sinkProgress * MathF.PI / 2), degrees: 9 * progress);
    }

    void MoveShowmaster(float height, float degrees)
    {
        showmaster.Rect.AnchoredPosition = new(0, height);
        showmaster.Object.LocalEulerAngles = new(0, 0, degrees);
    }

    void ShowExpression(ExpressionType expression) => showmaster.FillCharacter(CharacterType.JARROD, expression).Forget();
}
