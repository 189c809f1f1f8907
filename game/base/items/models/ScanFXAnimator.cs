namespace Vantor;

/// <summary>A frame of light that moves over an item or a whole storage unit.</summary>
public class ScanFXAnimator : Component
{
    const string SpeedParameter = "aniSpeed", ScanTrigger = "scan", ScanState = "scan", RestState = "rest";

    public Animator animator = null!;

    /// <summary>A lamp that moves over the scanned objects together with a glowing frame. It is off until a caller switches it on.</summary>
    public Lamp lamp = null!;

    public static readonly PooledTemplate<ScanFXAnimator> Template = new("scan", Build);

    static ScanFXAnimator Build(SceneObject parent)
    {
        var scanObject = new SceneObject("scan", parent);
        var frame = new SceneObject("frame", scanObject);
        frame.Add<ModelView>(static view =>
        {
            view.ModelName = "scan_frame";
            view.CastsShadow = false;
        });
        var lamp = AddDisabledLamp(frame);

        // the frame is hidden until the scan animation shows it
        frame.IsActiveSelf = false;
        var animator = scanObject.Add<Animator>();
        AddScanAnimation(animator, frame);
        return scanObject.Add<ScanFXAnimator>(scan =>
        {
            scan.animator = animator;
            scan.lamp = lamp;
        });
    }

    static Lamp AddDisabledLamp(SceneObject frame) => new SceneObject("shine", frame).Add<Lamp>(static lamp =>
    {
        lamp.Colour = Colour.FromHex("9FF3FF");
        lamp.Intensity = 2.4f;
        lamp.Enabled = false;
    });

    /// <summary>Adds an animation that moves the frame of light from the bottom to the top and back. It starts with a trigger, and takes one second.</summary>
    static void AddScanAnimation(Animator animator, SceneObject frame)
    {
        animator.AddState(new(RestState) { OnEntered = () => frame.SetActive(false) });
        animator.AddState(new(ScanState, Seconds: 1)
        {
            OnEntered = () => frame.SetActive(true),
            ShowAtProgress = ShowFrame,
            NextStateName = RestState,
        });
        animator.AddTransition(RestState, ScanState, static state => state.HasTrigger(ScanTrigger));

        void ShowFrame(float progress)
        {
            // rises from 0 at the bottom of the scanned area to 1 at its top, and falls back to 0
            var height = 0.5f - 0.5f * MathF.Cos(progress * 2 * MathF.PI);

            // the position is measured from the middle of the area
            frame.LocalPosition = new(0, height - 0.5f, 0);
        }
    }

    /// <summary>Moves the frame of light once over an area.</summary>
    /// <param name="area">The area, in world coordinates.</param>
    /// <param name="seconds">The duration of the movement in seconds.</param>
    /// <param name="extraSpacing">How much larger than the area the frame of light is, in metres.</param>
    public void RunAnimation(SceneObject? parent, in Box3 area, float seconds, float extraSpacing)
    {
        PlaceAroundArea(parent, area, extraSpacing);

        // at normal speed, the animation takes one second
        var playbackSpeed = 1 / MathF.Max(0.1f, seconds);
        animator.PlaybackSpeed = playbackSpeed;
        animator.SetFloat(SpeedParameter, playbackSpeed);
        animator.SetTrigger(ScanTrigger);
    }

    void PlaceAroundArea(SceneObject? parent, in Box3 area, float extraSpacing)
    {
        // has no parent meanwhile, because the parent's scale would change the size
        Object.SetParent(null);
        Object.Rotation = Quaternion.Identity;
        Object.Position = area.Centre;
        Object.LocalScale = area.Size + new Vector3(extraSpacing);
        Object.SetParent(parent);
    }
}
