namespace Vantor.Trigger;

/// <summary>Creates triggers from their settings, and starts or stops several triggers together.</summary>
public static class TriggerSystem
{
    /// <summary>Creates a trigger for each of the settings, in the same order. An entry is null if there is no trigger for its settings.</summary>
    public static ITrigger?[] GetTriggers(TriggerSettings?[] settings, TriggerReferences references) =>
        Array.ConvertAll(settings, setting =>
        {
            setting?.references = references;
            return GetTrigger(setting);
        });

    /// <summary>Creates the trigger that fits the type of the settings. Returns null if there is none.</summary>
    public static ITrigger? GetTrigger(TriggerSettings? settings) => settings switch
    {
        UITriggerSettings click => new TriggerUI().Initialize(click),
        AnyClickTriggerSettings anyClick => new AnyClickTrigger().Initialize(anyClick),
        TimeTriggerSettings time => new TimeTrigger().Initialize(time),
        ColliderTriggerSettings tap => new ColliderTrigger().Initialize(tap),
        PageTriggerSettings { isPopup: true } popup => new PopupTrigger().Initialize(popup),
        PageTriggerSettings page => new PageTrigger().Initialize(page),
        GameEventTriggerSettings gameEvent => new GameEventTrigger().Initialize(gameEvent),
        ItemClickTriggerSettings item => new ItemClickTrigger().Initialize(item),
        EndPointTriggerSettings endpoint => new EndPointTrigger().Initialize(endpoint),
        _ => null,
    };

    /// <summary>Starts the triggers. Each of them calls the action when it fires.</summary>
    public static void SetTriggers(ITrigger?[]? triggers, Action callback)
    {
        foreach (var trigger in triggers ?? [])
            trigger?.SetTrigger(callback);
    }

    /// <summary>Stops the triggers.</summary>
    public static void ReleaseTriggers(ITrigger?[]? triggers)
    {
        foreach (var trigger in triggers ?? [])
            trigger?.ReleaseTrigger();
    }

    /// <summary>Starts the triggers and waits until one of them fires.</summary>
    /// <param name="releaseTriggers">True to stop all triggers afterwards.</param>
    public static IEnumerator WaitAnyTrigger(ITrigger?[]? triggers, bool releaseTriggers = true)
    {
        var hasFired = false;
        SetTriggers(triggers, () => hasFired = true);
        try
        {
            while (!hasFired)
                yield return null;
        }
        finally
        {
            // also reached if this routine is stopped while it waits
            if (releaseTriggers)
                ReleaseTriggers(triggers);
        }
    }
}
