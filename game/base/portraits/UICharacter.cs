namespace Vantor;

/// <summary>Shows one of the game's people with a face, a name and a skill.</summary>
public class UICharacter : Component, IDisposable
{
    /// <summary>Shows the next two from the start, unless somebody was asked for before.</summary>
    public bool onAwake;

    public CharacterType characterType = CharacterType.NONE;
    public ExpressionType expressionType = ExpressionType.NONE;

    /// <summary>Whether the pictures of the interface or those that stand in the world are filled.</summary>
    public Mode2D mode;

    public Image? characterFaceIcon, characterFullImage, characterFullShadow, characterFullOutline, characterImage, characterShadow;
    public Image? characterFaceIcon2D, characterFullImage2D, characterFullShadow2D, characterFullOutline2D, characterImage2D, characterShadow2D;
    public Text? characterName, characterSkill;

    readonly List<IDisposable> disposablesList = [];

    public CharacterType currentCharacter { get; private set; } = CharacterType.NONE;
    public ExpressionType currentExpression { get; private set; } = ExpressionType.NONE;

    Image? Pick(Image? ofInterface, Image? ofWorld) => mode == Mode2D.Sprite2D ? ofWorld : ofInterface;

    protected override void OnStarted()
    {
        StringTables.Changed += UpdateTexts;
        if (onAwake && currentCharacter == CharacterType.NONE)
            FillCharacter(characterType, expressionType).Forget();
    }

    protected override void OnDestroyed()
    {
        StringTables.Changed -= UpdateTexts;
        Dispose();
    }

    /// <summary>Ends when every picture is there; what is shown already is not loaded again.</summary>
    public async Task FillCharacter(CharacterType newCharacter, ExpressionType newExpression)
    {
        if (newCharacter == currentCharacter && newExpression == currentExpression)
            return;
        // who only changes his face keeps the old one until the new one is there
        var isSamePerson = newCharacter == currentCharacter;
        IDisposable[] before = isSamePerson ? [.. disposablesList] : [];
        if (isSamePerson)
            disposablesList.Clear();
        Dispose();
        (currentCharacter, currentExpression) = (newCharacter, newExpression);
        UpdateTexts();
        Task[] loads =
        [
            Show(CharacterSize.ICON, isSamePerson, Pick(characterFaceIcon, characterFaceIcon2D)),
            Show(CharacterSize.FULL, isSamePerson, Pick(characterFullImage, characterFullImage2D), Pick(characterFullShadow, characterFullShadow2D), Pick(characterFullOutline, characterFullOutline2D)),
            Show(CharacterSize.HALF, isSamePerson, Pick(characterImage, characterImage2D), Pick(characterShadow, characterShadow2D)),
        ];
        foreach (var load in loads)
            await load;
        foreach (var picture in before)
            picture.Dispose();
    }

    /// <summary>Gives one size of the portrait to all pictures that show it.</summary>
    async Task Show(CharacterSize size, bool isSamePerson, params Image?[] images)
    {
        if (images[0] is null)
            return;
        var sprite = HelperCharacter.GetCharacterSpriteAsset(currentCharacter, size, currentExpression);
        disposablesList.Add(sprite);
        var loading = sprite.Load();
        foreach (var image in images.OfType<Image>())
            image.Object.SetActive(isSamePerson && image.Object.ActiveSelf);
        // a portrait that was asked for later has taken the place of this one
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
        characterName?.Content = HelperCore.GetLocalizedCharacterName(currentCharacter).Get();
        characterSkill?.Content = HelperCore.GetLocalizedCharacterSkill(currentCharacter).Get();
    }

    public void ShowOutline(bool show) => Pick(characterFullOutline, characterFullOutline2D)?.Enabled = show;

    /// <summary>Gives the pictures back and forgets the person.</summary>
    public virtual void Dispose()
    {
        (currentCharacter, currentExpression) = (CharacterType.NONE, ExpressionType.NONE);
        foreach (var sprite in disposablesList)
            sprite.Dispose();
        disposablesList.Clear();
    }
}
