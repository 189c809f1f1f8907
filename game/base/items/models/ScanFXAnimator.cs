namespace Vantor;

/// <summary>A frame of light that moves over an item or a whole storage unit.</summary>
public class ScanFXAnimator : Component
{
    const string SpeedParameter = "aniSpeed", ScanTrigger = "scan";

    public Animator animator = null!;

    /// <summary>A lamp that moves over the scanned objects together with a glowing frame. It is off until a caller switches it on.</summary>
    public Lamp lamp = null!;

    public static readonly PooledTemplate<ScanFXAnimator> Template = new("scan", static parent =>
    {
        var scanObject = new SceneObject("scan", parent);
        var frame = new SceneObject("frame", scanObject);
        frame.Add<ModelView>(static view =>
        {
            view.ModelName = "scan_frame";
            view.CastsShadow = false;
        });
        var lamp = new SceneObject("shine", frame).Add<Lamp>(static lamp =>
        {
            lamp.Colour = Colour.FromHex("9FF3FF");
            lamp.Intensity = 2.4f;
            lamp.Enabled = false;
        });
        frame.IsActiveSelf = false;
        var animator = scanObject.Add<Animator>();
        animator.AddState(new("rest") { OnEntered = () => frame.SetActive(false) })
            .AddState(new(ScanTrigger, 1)
            {
                OnEntered = () => frame.SetActive(true),
                // move the frame of light from the bottom to the top and back
                ShowAtProgress = progress => frame.LocalPosition = new(0, 0.5f - 0.5f * MathF.Cos(progress * 2 * MathF.PI) - 0.5f, 0),
                NextStateName = "rest",
            })
            .AddTransition("rest", ScanTrigger, static state => state.HasTrigger(ScanTrigger));
        return scanObject.Add<ScanFXAnimator>(scan =>
        {
            scan.animator = animator;
            scan.lamp = lamp;
        });
    });

    /// <summary>Moves the frame of light once over an area.</summary>
    /// <param name="area">The area, in world coordinates.</param>
    /// <param name="seconds">The duration of the movement in seconds.</param>
    public void RunAnimation(SceneObject? parent, in Box3 area, float seconds, float extraSpacing)
    {
        Object.SetParent(null);
        Object.Rotation = Quaternion.Identity;
        Object.Position = area.Centre;
        Object.LocalScale = area.Size + new Vector3(extraSpacing);
        Object.SetParent(parent);
        animator.SetFloat(SpeedParameter, 1 / MathF.Max(0.1f, seconds));
        animator.PlaybackSpeed = 1 / MathF.Max(0.1f, seconds);
        animator.SetTrigger(ScanTrigger);
    }
}
