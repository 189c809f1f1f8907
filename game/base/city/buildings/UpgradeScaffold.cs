namespace Vantor;

/// <summary>The scaffold that surrounds a building during an upgrade. After the upgrade, it stays until the player taps the building.</summary>
public class UpgradeScaffold : Component
{
    const string ModelName = "scaffold";

    const float BuilderScale = 1.15f;

    /// <summary>The width, height and depth of the scaffold, in metres.</summary>
    public Vector3 scaffoldSize;

    ModelView? scaffold;

    /// <summary>The builder who works on the scaffold during the upgrade.</summary>
    SceneObject? builder;

    /// <summary>The dust that hides the moment in which the scaffold appears, changes or disappears. Null until it is first needed.</summary>
    ParticleEffect? dust;

    public UpgradingAnimationStage Stage { get; private set; }

    bool IsShown => Stage is UpgradingAnimationStage.UPGRADING or UpgradingAnimationStage.COMPLETED;

    /// <summary>Shows or hides the scaffold, as this stage of the upgrade requires it. With an animation, this happens in a cloud of dust.</summary>
    public void SetStage(UpgradingAnimationStage stage, bool skipsAnimation)
    {
        // without an animation, the same stage can be set again. This ends an animation that is still running
        if (Stage == stage && !skipsAnimation)
            return;

        Stage = stage;
        World.Tweens.SkipToEnd(this);
        if (scaffold is null && !IsShown)
            return;

        if (skipsAnimation)
            ShowStage();
        else
            ShowStageInDust();
    }

    void ShowStageInDust()
    {
        dust ??= CreateDust();
        dust.Play();
        _ = new ValueTween<float>(this, static () => 0, 1, static _ => { }, float.Lerp)
        {
            Seconds = BuildingFeedbackFactory.SecondsUntilHidden,
            OnEnd = () =>
            {
                dust.Stop();
                ShowStage();
            },
        };
    }

    /// <summary>Creates dust around the whole scaffold.</summary>
    ParticleEffect CreateDust()
    {
        var middle = new Vector3(0, scaffoldSize.Y / 2, 0);
        return new SceneObject("dust", Object) { LocalPosition = middle }.Add<ParticleEffect>(effect =>
        {
            effect.Style = BuildingFeedbackFactory.CoveringDust with { StartArea = scaffoldSize };
            effect.PlaysOnEnable = false;
        });
    }

    void ShowStage()
    {
        scaffold ??= CreateScaffold();
        scaffold.ModelStateName = Stage == UpgradingAnimationStage.COMPLETED ? "completed" : "";
        scaffold.Object.LocalScale = scaffoldSize / scaffold.Model.Bounds.Size;
        scaffold.Object.SetActive(IsShown);
        ShowBuilder(scaffold.Object.LocalScale);
    }

    ModelView CreateScaffold() => new SceneObject(ModelName, Object).Add<ModelView>(static view =>
    {
        view.ModelName = ModelName;
        view.CastsShadow = false;
    });

    /// <summary>Shows a builder on the upper planks at the left, but only during the upgrade.</summary>
    void ShowBuilder(Vector3 scaffoldScale)
    {
        var isWorking = Stage == UpgradingAnimationStage.UPGRADING;
        if (isWorking && builder is null)
        {
            builder = new SceneObject("builder", Object) { LocalEulerAngles = new(0, 90, 0), LocalScale = new(BuilderScale) };
            MovingPartAnimator.AddToModel(builder.Add<ModelView>(static view => view.ModelName = "builder"));
        }

        builder?.SetActive(isWorking);
        builder?.LocalPosition = new Vector3(-4.65f, 6.12f, -1.8f) * scaffoldScale;
    }
}
