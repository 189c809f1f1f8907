namespace Vantor;

/// <summary>Shows a character with a facial expression, a name and a skill.</summary>
public class UICharacter : Component, IDisposable
{
    /// <summary>How long a character ducks to change its expression.</summary>
    const float ExpressionChangeSeconds = 0.3f;

    /// <summary>True shows the character in characterType when the object starts, unless another character is already shown.</summary>
    public bool onAwake;

    public CharacterType characterType = CharacterType.NONE;
    public ExpressionType expressionType = ExpressionType.NONE;

    /// <summary>Selects the images that show the character. Sprite2D selects the fields whose names end with "2D", and UGUI the others.</summary>
    public Mode2D mode;

    public Image? characterFaceIcon, characterFullImage, characterFullShadow, characterFullOutline, characterImage, characterShadow;
    public Image? characterFaceIcon2D, characterFullImage2D, characterFullShadow2D, characterFullOutline2D, characterImage2D, characterShadow2D;
    public Text? characterName, characterSkill;

    /// <summary>The portraits that are shown or loading.</summary>
    readonly List<IDisposable> disposablesList = [];

    public CharacterType currentCharacter { get; private set; } = CharacterType.NONE;
    public ExpressionType currentExpression { get; private set; } = ExpressionType.NONE;

    /// <summary>Returns the image that is used in the current <see cref="mode"/>.</summary>
    Image? SelectImage(Image? imageForUGUI, Image? imageForSprite2D) => mode == Mode2D.Sprite2D ? imageForSprite2D : imageForUGUI;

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

        // the portraits of the same person stay visible until those with the new expression have loaded
        var isSamePerson = newCharacter == currentCharacter;
        IDisposable[] oldPortraits = isSamePerson ? TakePortraits() : [];
        Dispose();

        currentCharacter = newCharacter;
        currentExpression = newExpression;
        UpdateTexts();
        await ShowPortraits(keepsOldPortraits: isSamePerson);

        // the old portraits are still visible until the character has ducked
        if (oldPortraits.Length > 0)
            ReleaseAfterChange(oldPortraits).Forget();
    }

    static async Task ReleaseAfterChange(IDisposable[] oldPortraits)
    {
        await Wait.Seconds(ExpressionChangeSeconds);
        foreach (var portrait in oldPortraits)
            portrait.Dispose();
    }

    /// <summary>Returns the current portraits, and removes them from the list, so that <see cref="Dispose"/> doesn't release them.</summary>
    IDisposable[] TakePortraits()
    {
        IDisposable[] portraits = [.. disposablesList];
        disposablesList.Clear();
        return portraits;
    }

    /// <summary>Loads the current character's portraits at the same time, and shows each one as soon as it has loaded.</summary>
    async Task ShowPortraits(bool keepsOldPortraits)
    {
        // SelectImage returns the first or the second image, depending on the mode of this view
        Image?[] faceImages = [SelectImage(characterFaceIcon, characterFaceIcon2D)];
        Image?[] halfImages = [SelectImage(characterImage, characterImage2D), SelectImage(characterShadow, characterShadow2D)];
        Image?[] fullImages =
        [
            SelectImage(characterFullImage, characterFullImage2D),
            SelectImage(characterFullShadow, characterFullShadow2D),
            SelectImage(characterFullOutline, characterFullOutline2D),
        ];

        var faceTask = ShowPortrait(CharacterSize.ICON, faceImages, keepsOldPortraits);
        var fullTask = ShowPortrait(CharacterSize.FULL, fullImages, keepsOldPortraits);
        var halfTask = ShowPortrait(CharacterSize.HALF, halfImages, keepsOldPortraits);
        await faceTask;
        await fullTask;
        await halfTask;
    }

    /// <summary>Loads the portrait in one size and shows it in all images for this size. Does nothing if the view has no main image in this size.</summary>
    /// <param name="images">The main image, followed by those of the character's shadow and outline.</param>
    /// <param name="keepsOldPortrait">False hides the images until the portrait has loaded.</param>
    async Task ShowPortrait(CharacterSize size, Image?[] images, bool keepsOldPortrait)
    {
        var mainImage = images[0];
        if (mainImage is null)
            return;

        var existingImages = images.OfType<Image>().ToArray();
        var portrait = HelperCharacter.GetCharacterSpriteAsset(currentCharacter, size, currentExpression);
        disposablesList.Add(portrait);
        var loading = portrait.Load();
        if (!keepsOldPortrait)
            foreach (var image in existingImages)
                image.Object.SetActive(false);

        var picture = await loading;

        // the view may show another character or expression by now
        var isStillWanted = disposablesList.Contains(portrait);
        if (picture is null || !isStillWanted)
            return;

        foreach (var image in existingImages)
        {
            // an earlier change of the expression may still be running
            World.Tweens.SkipToEnd(image);

            var isOldPictureVisible = keepsOldPortrait && image.Picture is not null && image.Object.IsActiveInHierarchy;
            if (isOldPictureVisible)
                ReplacePictureWhileDucking(image, picture);
            else
                image.Picture = picture;
            image.Object.SetActive(true);
        }
    }

    /// <summary>Lets the character duck and rise again. Its picture changes when it is lowest, so that the player hardly notices the change.</summary>
    static void ReplacePictureWhileDucking(Image image, Picture newPicture)
    {
        // the fraction of the time in which the character ducks, and its lowest height as a fraction of the normal one
        const float duckingFraction = 0.3f, lowestHeight = 0.8f;

        var rect = image.Rect;
        var normalScale = image.Object.LocalScale;
        var normalPosition = rect.AnchoredPosition;
        image.TweenValue(static () => 0, to: 1, ShowProgress, ExpressionChangeSeconds, Ease.Linear, unscaled: true);

        void ShowProgress(float progress)
        {
            if (progress < duckingFraction)
            {
                var duckingProgress = progress / duckingFraction;
                SetHeight(float.Lerp(1, lowestHeight, Ease.QuadOut.GetProgress(duckingProgress)));
                return;
            }

            // the character has reached its lowest height, and rises again with the new picture
            image.Picture = newPicture;
            var risingProgress = (progress - duckingFraction) / (1 - duckingFraction);
            SetHeight(float.Lerp(lowestHeight, 1, Ease.BackOut.GetProgress(risingProgress)));
        }

        // sets the height as a fraction of the normal one
        void SetHeight(float height)
        {
            // the character gets wider by a third of what it loses in height
            var lostHeight = 1 - height;
            var width = 1 + lostHeight / 3;
            image.Object.LocalScale = normalScale * new Vector3(width, height, 1);

            // scaling raises the picture's lower edge towards the pivot. Move the picture down, so that this edge stays where it is
            var pivotAboveLowerEdge = rect.Size.Y * rect.Pivot.Y * normalScale.Y;
            rect.AnchoredPosition = normalPosition - new Vector2(0, pivotAboveLowerEdge * lostHeight);
        }
    }

    void UpdateTexts()
    {
        if (currentCharacter == CharacterType.NONE)
            return;
        characterName?.Content = HelperCore.GetLocalizedCharacterName(currentCharacter).GetText();
        characterSkill?.Content = HelperCore.GetLocalizedCharacterSkill(currentCharacter).GetText();
    }

    /// <summary>Shows or hides the outline around the whole figure.</summary>
    public void ShowOutline(bool show) => SelectImage(characterFullOutline, characterFullOutline2D)?.Enabled = show;

    /// <summary>Releases the pictures and resets the character.</summary>
    public virtual void Dispose()
    {
        currentCharacter = CharacterType.NONE;
        currentExpression = ExpressionType.NONE;
        foreach (var portrait in disposablesList)
            portrait.Dispose();
        disposablesList.Clear();
    }
}
