namespace Vantor.DialogSystem;

partial class BalloonDialogView
{
    public static readonly Vector2 SmallBalloonSize = new(346, 88);

    public static readonly Dictionary<BalloonType, PooledTemplate<BalloonDialogView>> TemplatesByType =
        Enum.GetValues<BalloonType>().ToDictionary(static type => type,
            static type => new PooledTemplate<BalloonDialogView>($"balloon {type}", parent => Build(parent, type)));

    public static BalloonDialogView Build(SceneObject parent, BalloonType type)
    {
        var isSmall = type == BalloonType.ACTION_LEFT_CHARACTER;
        var (size, face) = isSmall ? (SmallBalloonSize, 66) : (new Vector2(660, 132), 100);
        var isRight = type == BalloonType.LARGE_RIGHT_CHARACTER;
        var balloonObject = parent.AddChild("balloon").PinAt(Anchor.Centre, size: size);
        balloonObject.Add<CachedUiLayer>();
        balloonObject.AddBackground(Theme.Panel with { CornerRadius = 26, ShadowWidth = 22, ShadowOffset = 7 });
        return balloonObject.Add<BalloonDialogView>(balloon =>
        {
            balloon.uiCharacter = balloonObject.AddRoundPortrait(CharacterType.NONE, ExpressionType.NONE, face);
            balloon.uiCharacter.onAwake = false;
            balloon.uiCharacter.PinAt(new(isRight ? 1 : 0, 0.5f), size: new(face), offset: new(isRight ? -Theme.SpacingS : Theme.SpacingS, 2));
            balloon.balloonText = balloonObject.AddEmptyText(Theme.Heading with { FontSize = isSmall ? 20 : 28, MinFontSize = 13, LineHeightFactor = 1.12f });
            balloon.balloonText.FillParent(Theme.SpacingS);
            balloon.portraitSpace = isRight ? -face - 2 * Theme.SpacingS : face + 2 * Theme.SpacingS;
            balloon.SetPortraitVisible(true);
            balloon.typewriterByCharacter = balloonObject.Add<TypewriterTextUI>(type =>
            {
                type.targetText = balloon.balloonText;
                type.revealSpeed = 0.022f;
            });
            balloon.openTransition = balloonObject.Add<ScaleTransition>(static pop =>
            {
                pop.movementTime = 0.24f;
                pop.tweenType = Ease.BackOut;
            });
            balloon.openTransition.SetState(false);
        });
    }
}
