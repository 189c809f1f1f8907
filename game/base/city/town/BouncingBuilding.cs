namespace Vantor;

/// <summary>Makes a building bounce when the player taps it. Used for buildings that have no other function, such as the clock tower.</summary>
sealed class BouncingBuilding : Component, ITap
{
    Vector3 normalScale;
    ParticleEffect? dust;

    protected override void OnCreated() => normalScale = Object.LocalScale;

    public void OnTap(CustomTouch touchData)
    {
        StartRoutine("bounce", AnimateBounce());
        dust ??= Object.Add<ParticleEffect>(particles =>
        {
            particles.Style = ParticleStyle.Dust;
            particles.PlaysOnEnable = false;
        });
        dust.Play();
    }

    IEnumerator AnimateBounce()
    {
        for (var time = 0f; time < 0.55f; time += World.Time.DeltaSeconds)
        {
            var swing = MathF.Sin(time * 20) * MathF.Exp(-time * 6) * 0.16f;
            Object.LocalScale = normalScale * new Vector3(1 + swing * 0.5f, 1 - swing, 1 + swing * 0.5f);
            yield return null;
        }

        Object.LocalScale = normalScale;
    }
}
