namespace Vantor.DialogSystem;

partial class BalloonDialogView
{
    public static readonly Vector2 SmallSize = new(346, 88);

    public static readonly Dictionary<BalloonType, Template<BalloonDialogView>> Templates =
        Enum.GetValues<BalloonType>().ToDictionary(static type => type, static type => new Template<BalloonDialogView>($"balloon {type}", parent => Build(parent, type)));

    public static BalloonDialogView Build(SceneObject parent, BalloonType type)
    {
        var isSmall = type == BalloonType.ACTION_LEFT_CHARACTER;
        var (size, face) = isSmall ? (SmallSize, 66) : (new Vector2(660, 132), 100);
        var isRight = type == BalloonType.LARGE_RIGHT_CHARACTER;
        var home = parent.Child("balloon").Pinned(new(0.5f), size);
        home.Add<Layer>();
        home.Painted(Theme.Panel with { Radius = 26, Shadow = 22, ShadowDrop = 7 });
        return home.Add<BalloonDialogView>(balloon =>
        {
            balloon.uiCharacter = home.Portrait(CharacterType.NONE, ExpressionType.NONE, face);
            balloon.uiCharacter.onAwake = false;
            balloon.uiCharacter.Object.Pinned(new(isRight ? 1 : 0, 0.5f), new(face), new(isRight ? -Theme.Space : Theme.Space, 2));
            balloon.balloonText = home.Text("", Theme.Heading with { Size = isSmall ? 20 : 28, MinSize = 13, LineHeight = 1.12f });
            balloon.balloonText.Object.Filling(Theme.Space);
            balloon.besideFace = isRight ? -face - 2 * Theme.Space : face + 2 * Theme.Space;
            balloon.ShowFace(true);
            balloon.typewriterByCharacter = home.Add<TypewriterTextUI>(type =>
            {
                type.targetText = balloon.balloonText;
                type.revealSpeed = 0.022f;
            });
            balloon.openTransition = home.Add<ScaleTransition>(static pop =>
            {
                pop.movementTime = 0.24f;
                pop.tweenType = Ease.BackOut;
            });
            balloon.openTransition.SetState(false);
        });
    }
}
