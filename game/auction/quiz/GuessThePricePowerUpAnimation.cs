namespace Vantor.UI;

/// <summary>The animation of a power-up in the quiz: its icon flies to the middle of the screen and moves there, above a description.</summary>
public class GuessThePricePowerUpAnimation : Component
{
    const float Size = 190, FlySeconds = 0.45f, ShownSeconds = 1.2f, LeaveSeconds = 0.2f;

    public Animator animator = null!;
    public Image picture = null!;
    public Text descriptionText = null!;
    public PlayAudioData sound = new() { audioClip = AudioList.GUESS_THE_PRICE_START };
    public Vector3 animatorInitialPosition;

    protected override void OnCreated() => animatorInitialPosition = Object.LocalPosition;

    public async Task TriggerAnimation(GuessThePricePowerUpBase powerUp)
    {
        picture.Picture = Icons.Get(powerUp.references.icon);
        descriptionText.Content = powerUp.GetDescription();
        Send(new TriggerAudio(sound));
        Object.SetActive(true);
        Object.Position = powerUp.Object.Position;
        Object.LocalScale = new(0.3f);
        powerUp.Hide();
        _ = Object.TweenScale(Vector3.One, FlySeconds, Ease.BackOut);
        await Object.TweenLocalPosition(animatorInitialPosition, FlySeconds);
        animator.SetTrigger(powerUp.AnimationTrigger);
        await Wait.Seconds(ShownSeconds);
        if (IsDestroyed)
            return;
        await Object.TweenScale(Vector3.Zero, LeaveSeconds, Ease.QuadIn);
        Object.SetActive(false);
    }

    public static GuessThePricePowerUpAnimation Build(SceneObject home)
    {
        home.PinAt(new(0.5f), new(Size), new(0, 100));
        home.Rays(Colour.White.WithAlpha(0.5f), 760);
        var disc = home.Child("disc").FillParent();
        disc.Add<TextureLayer>();
        disc.Add<BoxGraphic>(static shape => shape.Style = Theme.Sign with { Fill = Theme.Violet, Radius = Size / 2, Border = 8 });
        var picture = disc.Picture(null, Size * 0.52f);
        picture.Object.PinAt(new(0.5f), new(Size * 0.52f));
        var tip = home.Child("tip").PinAt(new(0.5f, 0), new(460, 60), new(0, -84));
        tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Tip with { Radius = 26 });
        var text = tip.Text("", Theme.TextOnGlass with { Size = 22 });
        text.Object.FillParent(Theme.SpacingS);
        var mark = picture.Object;
        var animator = home.Add<Animator>()
            .AddState(new("rest") { Entered = () => (mark.LocalAngles, mark.LocalScale) = (default, Vector3.One) })
            .AddState(new("nod", 0.8f) { ShowAt = share => mark.LocalAngles = new(0, 0, 16 * MathF.Sin(share * 12) * (1 - share)), Next = "rest" })
            .AddState(new("shrink", 0.8f) { ShowAt = share => mark.LocalScale = new(1 - 0.45f * MathF.Abs(MathF.Sin(share * 2 * MathF.PI))), Next = "rest" })
            .AddState(new("turn", 0.8f) { ShowAt = share => mark.LocalAngles = new(0, 0, -360 * Ease.QuadOut.At(share)), Next = "rest" })
            .AddTransition("rest", "nod", static one => one.HasTrigger("tip"))
            .AddTransition("rest", "shrink", static one => one.HasTrigger("sub"))
            .AddTransition("rest", "turn", static one => one.HasTrigger("switch"));
        var animation = home.Add<GuessThePricePowerUpAnimation>(one =>
        {
            one.animator = animator;
            one.picture = picture;
            one.descriptionText = text;
        });
        home.SetActive(false);
        return animation;
    }
}
