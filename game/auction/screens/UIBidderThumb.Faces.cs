namespace Vantor.UI;

/// <summary>The part of the portrait that shows the bidder's face and the colours behind it.</summary>
partial class UIBidderThumb
{
    const string CHARACTER_ICON_FORMAT = "{0}_char_icon", EndExpressionWithDelay = "EndExpressionWithDelay";

    AddressableAsset<Picture>? loadedIcon;
    BidderHeadMovement headMovement = null!;

    /// <summary>Shows the neutral face of a character.</summary>
    public Task LoadBidderIcon(CharacterData character)
    {
        if (character.GetExpression(ExpressionType.NEUTRAL)?.expressionAsset.GetResult() is { } face)
            SetBidderSprite(face);
        SetExpressionBgColor(ExpressionType.NEUTRAL);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Copies from another portrait what the player has found out about a rival: how eager the rival is, and how much money is left. Only does this in Dutch
    /// auctions.
    /// </summary>
    public void CopyKnownFacts(UIBidderThumb source)
    {
        if (gameplayType != GameplayType.DUTCH)
            return;

        CopyEagerness(source);
        CopyWallet(source);
    }

    /// <summary>Copies the face, the colours behind it, and the sign beside it. They show how eager the rival is to bid.</summary>
    void CopyEagerness(UIBidderThumb source)
    {
        SetBidderSprite(source.bidderIcon.Picture);
        backgroundGradient.Style = source.backgroundGradient.Style;
        bidderBgGlow.Tint = source.bidderBgGlow.Tint;

        var sourceSigns = source.reactionView.reactionsDictionary;
        foreach (var (expression, sign) in reactionView.reactionsDictionary)
            sign.SetActive(sourceSigns[expression].IsActiveSelf);
    }

    void CopyWallet(UIBidderThumb source)
    {
        walletGroup.SetActive(source.walletGroup.IsActiveSelf);
        foreach (var (index, value) in walletUpdatableValues.Index())
            value.valueText.Content = source.walletUpdatableValues[index].valueText.Content;
    }

    /// <summary>Loads the face of a bidder who has no loaded character, such as the player.</summary>
    public async Task LoadBidderIcon(string bidderName)
    {
        var assetName = string.Format(CultureInfo.InvariantCulture, CHARACTER_ICON_FORMAT, bidderName.ToLowerInvariant());
        var icon = new AddressableAsset<Picture>(assetName);
        loadedIcon?.Dispose();
        loadedIcon = icon;
        var face = await icon.Load();

        // doesn't show this face if another one was requested while it was loading
        if (face is not null && loadedIcon == icon)
            SetBidderSprite(face);
    }

    public void SetBidderSprite(Picture? face)
    {
        if (bidderIcon.Picture != face)
            headMovement.DuckForNewExpression();
        foreach (var image in (ReadOnlySpan<Image>)[bidderIcon, bidderShadowIcon, bidderOutlineIcon])
            image.Picture = face;
        ShowFace(isShown: true);
    }

    void ShowFace(bool isShown) => bidderIcon.Enabled = bidderShadowIcon.Enabled = isShown;

    /// <summary>Lets the bidder turn towards a place on the screen, a moment later than the neighbours do. The bidder at this place rises a little instead.
    /// </summary>
    public void LookAt(Vector3 position)
    {
        var way = position - Frame.Position;
        var isOwnPlace = way.LengthSquared() < 1;
        var direction = isOwnPlace ? Vector2.UnitY : Vector2.Normalize(new(way.X, way.Y));
        headMovement.LeanTowards(direction, delaySeconds: isOwnPlace ? 0 : ReactionDelaySeconds);
    }

    public void ShowOutline(bool show) => bidderOutlineIcon.Enabled = show;

    public void SetExpressionBgColor(ExpressionType expression)
    {
        var colours = settingsCharacters.Value.Data.GetExpressionColor(expression);
        backgroundGradient.Style = backgroundGradient.Style with { FillColour = colours.firstColor, GradientBottomColour = colours.secondColor };
        bidderBgGlow.Tint = colours.shineColor;
    }

    /// <summary>Shows a facial expression. If the character has no picture for it, shows the neutral face.</summary>
    /// <param name="autoHide">True to return to the neutral expression after a moment.</param>
    public void SetExpression(ExpressionType expression, bool autoHide)
    {
        // the previous expression may be waiting to end
        StopRoutine(EndExpressionWithDelay);

        var shownExpression = Character?.GetExpression(expression) ?? Character?.GetExpression(ExpressionType.NEUTRAL);
        if (shownExpression?.expressionAsset.GetResult() is { } face)
            SetBidderSprite(face);
        SetExpressionBgColor(expression);

        if (autoHide)
            StartRoutine(EndExpressionWithDelay, RunAfterDelay(SetNeutralExpression));
    }

    public void SetNeutralExpression()
    {
        var face = Character?.GetExpression(ExpressionType.NEUTRAL)?.expressionAsset.GetResult();
        if (face is not null && !HasGivenUp)
            SetBidderSprite(face);
        SetExpressionBgColor(ExpressionType.NEUTRAL);
    }

    /// <summary>Waits as long as the bidders' comments and expressions stay visible, then does something.</summary>
    static IEnumerator RunAfterDelay(Action action)
    {
        yield return new WaitSeconds(SECONDS_TO_HIDE_PERSONALITY);
        action();
    }

    public void SetBidderIndex(int index) => bidderIndex = index;

    public void ResetBidderIndex() => bidderIndex = -1;

    /// <summary>Shows the bidder who bought the current storage unit.</summary>
    public Task FillBotCollect()
    {
        bidderIndex = Math.Max(0, Gameplay.GetCurrentUnit().GetBuyer());
        return Character is { } character ? LoadBidderIcon(character) : Task.CompletedTask;
    }
}
