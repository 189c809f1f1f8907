namespace Vantor;

/// <summary>A frame of light that moves over an item or a whole unit.</summary>
public class ScanFXAnimator : Component
{
    const string Speed = "aniSpeed", Scan = "scan";

    public Animator animator = null!;

    /// <summary>Lights the objects that the frame passes.</summary>
    public Lamp lamp = null!;

    public static readonly PooledTemplate<ScanFXAnimator> Template = new("scan", static parent =>
    {
        var home = new SceneObject("scan", parent);
        var frame = new SceneObject("frame", home);
        frame.Add<ModelView>(static view =>
        {
            view.ModelName = "scan_frame";
            view.CastsShadow = false;
        });
        var lamp = new SceneObject("shine", frame).Add<Lamp>(static lamp =>
        {
            lamp.Colour = Colour.FromHex("9FF3FF");
            lamp.Strength = 2.4f;
            lamp.Enabled = false;
        });
        frame.ActiveSelf = false;
        var animator = home.Add<Animator>();
        animator.AddState(new("rest") { Entered = () => frame.SetActive(false) })
            .AddState(new(Scan, 1)
            {
                Entered = () => frame.SetActive(true),
                // move from the bottom to the top and back
                ShowAt = share => frame.LocalPosition = new(0, 0.5f - 0.5f * MathF.Cos(share * 2 * MathF.PI) - 0.5f, 0),
                Next = "rest",
            })
            .AddTransition("rest", Scan, static one => one.HasTrigger(Scan));
        return home.Add<ScanFXAnimator>(one =>
        {
            one.animator = animator;
            one.lamp = lamp;
        });
    });

    /// <param name="box">The area to scan, in world coordinates.</param>
    public void RunAnimation(SceneObject? parent, in Box3 box, float duration, float extraSpacing)
    {
        Object.SetParent(null);
        Object.Rotation = Quaternion.Identity;
        Object.Position = box.Centre;
        Object.LocalScale = box.Size + new Vector3(extraSpacing);
        Object.SetParent(parent);
        animator.SetFloat(Speed, 1 / MathF.Max(0.1f, duration));
        animator.Speed = 1 / MathF.Max(0.1f, duration);
        animator.SetTrigger(Scan);
    }
}
