namespace Vantor.DialogSystem;

partial class BalloonDialogView
{
    public static readonly Vector2 SmallBalloonSize = new(346, 88);
    public static readonly Vector2 LargeBalloonSize = new(660, 132);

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
            balloon.SetPortraitVisible(true);
            balloon.AddOpenTransition();
        });
    }

    void AddPortrait(float portraitSize, bool isOnRight)
    {
        uiCharacter = Object.AddRoundPortrait(CharacterType.NONE, ExpressionType.NONE, portraitSize);
        isPortraitOnRight = isOnRight;
        portraitSpace = portraitSize + 2 * Theme.SpacingS;

        var edge = isOnRight ? 1 : 0;
        var distanceFromEdge = isOnRight ? -Theme.SpacingS : Theme.SpacingS;
        uiCharacter.PinAt(new(edge, 0.5f), size: new(portraitSize), offset: new(distanceFromEdge, 2));
    }

    /// <summary>Adds the text, which appears letter by letter.</summary>
    void AddText(float fontSize)
    {
        balloonText = Object.AddEmptyText(Theme.Heading with { FontSize = fontSize, MinFontSize = 13, LineHeightFactor = 1.12f });
        balloonText.FillParent(Theme.SpacingS);
        typewriterByCharacter = Object.Add<TypewriterTextUI>(typewriter =>
        {
            typewriter.targetText = balloonText;
            typewriter.revealSpeed = 0.022f;
        });
    }

    void AddOpenTransition()
    {
        openTransition = Object.Add<ScaleTransition>(static transition =>
        {
            transition.movementTime = 0.24f;
            transition.tweenType = Ease.BackOut;
        });
        openTransition.SetState(doEnable: false);
    }
}
