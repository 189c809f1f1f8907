namespace Vantor;

/// <summary>Shows a character with a facial expression, a name and a skill.</summary>
public class UICharacter : Component, IDisposable
{
    /// <summary>True shows the character in characterType when the object starts, unless another character is already shown.</summary>
    public bool onAwake;

    public CharacterType characterType = CharacterType.NONE;
    public ExpressionType expressionType = ExpressionType.NONE;

    /// <summary>Selects the images that show the character. Sprite2D selects the fields whose names end with "2D", and UGUI the others.</summary>
    public Mode2D mode;

    public Image? characterFaceIcon, characterFullImage, characterFullShadow, characterFullOutline, characterImage, characterShadow;
    public Image? characterFaceIcon2D, characterFullImage2D, characterFullShadow2D, characterFullOutline2D, characterImage2D, characterShadow2D;
    public Text? characterName, characterSkill;

    readonly List<IDisposable> disposablesList = [];

    public CharacterType currentCharacter { get; private set; } = CharacterType.NONE;
    public ExpressionType currentExpression { get; private set; } = ExpressionType.NONE;

    Image? SelectImage(Image? ofInterface, Image? ofWorld) => mode == Mode2D.Sprite2D ? ofWorld : ofInterface;

    protected override void OnStarted()
    {
        StringTables.TextsChanged += UpdateTexts;
        if (onAwake && currentCharacter == CharacterType.NONE)
            FillCharacter(characterType, expressionType).Forget();
    }

    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= UpdateTexts;
        Dispose();
    }

    /// <summary>
    /// Shows a character with a facial expression. The task ends when all pictures have loaded. Does nothing if the character already has this expression.
    /// </summary>
    public async Task FillCharacter(CharacterType newCharacter, ExpressionType newExpression)
    {
        if (newCharacter == currentCharacter && newExpression == currentExpression)
            return;

        // if only the expression changes, the old picture stays until the new one has loaded
        var isSamePerson = newCharacter == currentCharacter;
        IDisposable[] before = isSamePerson ? [.. disposablesList] : [];
        if (isSamePerson)
            disposablesList.Clear();
        Dispose();
        currentCharacter = newCharacter;
        currentExpression = newExpression;
        UpdateTexts();
        Task[] loads =
        [
            ShowPortrait(CharacterSize.ICON, isSamePerson, SelectImage(characterFaceIcon, characterFaceIcon2D)),
            ShowPortrait(CharacterSize.FULL, isSamePerson, SelectImage(characterFullImage, characterFullImage2D),
                SelectImage(characterFullShadow, characterFullShadow2D),
                SelectImage(characterFullOutline, characterFullOutline2D)),
            ShowPortrait(CharacterSize.HALF, isSamePerson, SelectImage(characterImage, characterImage2D), SelectImage(characterShadow, characterShadow2D)),
        ];
        foreach (var load in loads)
            await load;
        foreach (var picture in before)
            picture.Dispose();
    }

    /// <summary>Loads the portrait in one size and shows it in all pictures of this size.</summary>
    async Task ShowPortrait(CharacterSize size, bool isSamePerson, params Image?[] images)
    {
        if (images[0] is null)
            return;

        var sprite = HelperCharacter.GetCharacterSpriteAsset(currentCharacter, size, currentExpression);
        disposablesList.Add(sprite);
        var loading = sprite.Load();
        foreach (var image in images.OfType<Image>())
            image.Object.SetActive(isSamePerson && image.Object.IsActiveSelf);

        // stops if the portrait is missing, or if another one was requested meanwhile
        if (await loading is not { } picture || !disposablesList.Contains(sprite))
            return;

        foreach (var image in images.OfType<Image>())
        {
            image.Picture = picture;
            image.Object.SetActive(true);
        }
    }

    void UpdateTexts()
    {
        if (currentCharacter == CharacterType.NONE)
            return;
        characterName?.Content = HelperCore.GetLocalizedCharacterName(currentCharacter).GetText();
        characterSkill?.Content = HelperCore.GetLocalizedCharacterSkill(currentCharacter).GetText();
    }

    public void ShowOutline(bool show) => SelectImage(characterFullOutline, characterFullOutline2D)?.Enabled = show;

    /// <summary>Releases the pictures and resets the character.</summary>
    public virtual void Dispose()
    {
        currentCharacter = CharacterType.NONE;
        currentExpression = ExpressionType.NONE;
        foreach (var sprite in disposablesList)
            sprite.Dispose();
        disposablesList.Clear();
    }
}
