namespace Vantor.DialogSystem;

partial class BalloonDialogView
{
    public static readonly Vector2 SmallBalloonSize = new(346, 88);
    public static readonly Vector2 LargeBalloonSize = new(660, 132);
    const float SecondsPerLetter = 0.022f;

    public static readonly Dictionary<BalloonType, PooledTemplate<BalloonDialogView>> TemplatesByType =
        Enum.GetValues<BalloonType>().ToDictionary(static type => type,
            static type => new PooledTemplate<BalloonDialogView>($"balloon {type}", parent => Build(parent, type)));

    /// <summary>Creates a closed speech balloon.</summary>
    public static BalloonDialogView Build(SceneObject parent, BalloonType type)
    {
        var isSmall = type == BalloonType.ACTION_LEFT_CHARACTER;
        var balloonObject = parent.AddChild("balloon").PinAt(Anchor.Centre, size: isSmall ? SmallBalloonSize : LargeBalloonSize);
        balloonObject.Add<CachedUiLayer>();
        balloonObject.AddBackground(Theme.Panel with { CornerRadius = 26, ShadowWidth = 22, ShadowOffset = 7 });
        return balloonObject.Add<BalloonDialogView>(balloon =>
        {
            balloon.AddPortrait(portraitSize: isSmall ? 66 : 100, isOnRight: type == BalloonType.LARGE_RIGHT_CHARACTER);
            balloon.AddText(fontSize: isSmall ? 20 : 28);
            balloon.SetTextMargins(hasPortrait: true);
            balloon.AddOpenTransition(isSmall);
        });
    }

    /// <summary>Adds the speaker's portrait, which lies in the balloon at its left or right edge. It is empty at first.</summary>
    void AddPortrait(float portraitSize, bool isOnRight)
    {
        const float margin = Theme.SpacingS;
        isPortraitOnRight = isOnRight;
        portraitSpace = portraitSize + 2 * margin;

        uiCharacter = Object.AddRoundPortrait(CharacterType.NONE, ExpressionType.NONE, portraitSize);
        if (isOnRight)
            uiCharacter.PinAt(Anchor.Right, size: new(portraitSize), offset: new(-margin, 2));
        else
            uiCharacter.PinAt(Anchor.Left, size: new(portraitSize), offset: new(margin, 2));
    }

    /// <summary>Adds the text, which appears letter by letter.</summary>
    void AddText(float fontSize)
    {
        balloonText = Object.AddEmptyText(Theme.Heading with { FontSize = fontSize, MinFontSize = 13, LineHeightFactor = 1.12f });
        balloonText.FillParent(margin: Theme.SpacingS);
        typewriterByCharacter = Object.Add<TypewriterTextUI>(typewriter =>
        {
            typewriter.targetText = balloonText;
            typewriter.revealSpeed = SecondsPerLetter;
        });
    }

    /// <summary>Adds the animation in which the balloon opens and closes. The balloon is closed at first.</summary>
    void AddOpenTransition(bool isSmall)
    {
        openTransition = Object.Add<ScaleTransition>(transition =>
        {
            transition.movementTime = 0.24f;
            transition.tweenType = Ease.BackOut;

            // in a tall window, the whole interface is small, and a small balloon has enough space to be larger
            if (isSmall)
                transition.getEnlargement = () => TallWindowLayer.GetEnlargement(World.Ui);
        });
        openTransition.SetState(doEnable: false);
    }
}
