namespace Vantor.UI;

/// <summary>
/// The animation that shows the use of a power-up in the price quiz. The power-up's icon flies to the middle of the screen, and a description appears below it.
/// </summary>
public class GuessThePricePowerUpAnimation : Component
{
    const float DiscSize = 190, FlySeconds = 0.45f, ShownSeconds = 1.2f, ShrinkSeconds = 0.2f;

    public Animator animator = null!;
    public Image picture = null!;
    public Text descriptionText = null!;
    public PlayAudioData sound = new() { audioClip = AudioList.GUESS_THE_PRICE_START };
    public Vector3 animatorInitialPosition;

    protected override void OnCreated() => animatorInitialPosition = Object.LocalPosition;

    /// <summary>Shows the power-up's icon and description in the middle of the screen, and waits until they have disappeared.</summary>
    public async Task TriggerAnimation(GuessThePricePowerUpBase powerUp)
    {
        picture.Picture = Icons.Get(powerUp.references.icon);
        descriptionText.Content = powerUp.GetDescription();
        Send(new TriggerAudio(sound));

        // this object takes the place of the power-up's button, and grows while it flies to the middle of the screen
        Object.SetActive(true);
        Object.Position = powerUp.MiddlePosition;
        Object.LocalScale = new(0.3f);
        powerUp.Hide();
        var middleOfScreen = animatorInitialPosition;
        _ = Object.TweenScale(Vector3.One, FlySeconds, Ease.BackOut);
        await Object.TweenLocalPosition(middleOfScreen, FlySeconds);

        // each power-up has a movement of its own: the icon nods, shrinks or turns
        animator.SetTrigger(powerUp.AnimationTrigger);
        await Wait.Seconds(ShownSeconds);
        if (IsDestroyed)
            return;

        await Object.TweenScale(Vector3.Zero, ShrinkSeconds, Ease.QuadIn);
        Object.SetActive(false);
    }

    public static GuessThePricePowerUpAnimation Build(SceneObject root)
    {
        root.PinAt(Anchor.Centre, size: new(DiscSize), offset: new(0, 100));
        root.AddLightRays(Colour.White.WithAlpha(0.5f), diameter: 760);
        var picture = BuildIconDisc(root);
        var descriptionText = BuildDescription(root);
        var animator = AddMovements(root, picture.Object);
        var animation = root.Add<GuessThePricePowerUpAnimation>(created =>
        {
            created.animator = animator;
            created.picture = picture;
            created.descriptionText = descriptionText;
        });
        root.SetActive(false);
        return animation;
    }

    static Image BuildIconDisc(SceneObject root)
    {
        const float iconSize = DiscSize * 0.52f;

        var disc = root.AddChild("disc").FillParent();
        disc.Add<CachedUiLayer>();
        disc.Add<BoxGraphic>(static shape => shape.Style = Theme.RoundSign with { FillColour = Theme.Violet, CornerRadius = DiscSize / 2, BorderWidth = 8 });
        var picture = disc.AddEmptyPicture(iconSize);
        picture.PinAt(Anchor.Centre, size: new(iconSize));
        return picture;
    }

    static Text BuildDescription(SceneObject root)
    {
        var tip = root.AddChild("tip").PinAt(Anchor.Bottom, size: new(460, 60), offset: new(0, -84));
        tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip with { CornerRadius = 26 });
        var text = tip.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        text.FillParent(Theme.SpacingS);
        return text;
    }

    /// <summary>Adds an own movement of the icon for each power-up: the expert nods, the removal of prices shrinks, and the swap turns.</summary>
    static Animator AddMovements(SceneObject root, SceneObject icon) => root.Add<Animator>()
        .AddState(new("rest") { OnEntered = () => (icon.LocalEulerAngles, icon.LocalScale) = (default, Vector3.One) })
        .AddState(new("nod", Seconds: 0.8f)
        {
            ShowAtProgress = progress => icon.LocalEulerAngles = new(0, 0, 16 * MathF.Sin(progress * 12) * (1 - progress)),
            NextStateName = "rest",
        })
        .AddState(new("shrink", Seconds: 0.8f)
        {
            ShowAtProgress = progress => icon.LocalScale = new(1 - 0.45f * MathF.Abs(MathF.Sin(progress * 2 * MathF.PI))),
            NextStateName = "rest",
        })
        .AddState(new("turn", Seconds: 0.8f)
        {
            ShowAtProgress = progress => icon.LocalEulerAngles = new(0, 0, -360 * Ease.QuadOut.GetProgress(progress)),
            NextStateName = "rest",
        })
        .AddTransition("rest", "nod", static self => self.HasTrigger("tip"))
        .AddTransition("rest", "shrink", static self => self.HasTrigger("sub"))
        .AddTransition("rest", "turn", static self => self.HasTrigger("switch"));
}
