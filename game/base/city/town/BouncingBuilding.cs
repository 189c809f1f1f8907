namespace Vantor;

/// <summary>Makes a building bounce when the player taps it. Used for buildings that have no other function, such as the clock tower.</summary>
sealed class BouncingBuilding : Component, ITap
{
    const float BounceSeconds = 0.55f;

    Vector3 normalScale;
    ParticleEffect? dust;

    protected override void OnCreated() => normalScale = Object.LocalScale;

    /// <summary>Lets the building bounce, with a cloud of dust.</summary>
    public void OnTap(CustomTouch touchData)
    {
        StartRoutine("bounce", AnimateBounce());
        dust ??= Object.Add<ParticleEffect>(static particles =>
        {
            particles.Style = ParticleStyle.Dust;
            particles.PlaysOnEnable = false;
        });
        dust.Play();
    }

    /// <summary>Squeezes and stretches the building several times, each time less than before.</summary>
    IEnumerator AnimateBounce()
    {
        for (var seconds = 0f; seconds < BounceSeconds; seconds += World.Time.DeltaSeconds)
        {
            // this changes between positive and negative values, which get smaller and smaller
            var squeeze = MathF.Sin(seconds * 20) * MathF.Exp(-seconds * 6) * 0.16f;

            // while the building is lower than usual, it is also wider
            var widthScale = 1 + squeeze * 0.5f;
            Object.LocalScale = normalScale * new Vector3(widthScale, 1 - squeeze, widthScale);
            yield return null;
        }

        Object.LocalScale = normalScale;
    }
}
