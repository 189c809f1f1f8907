namespace Vantor.Trigger;

/// <summary>Base class for the settings of a trigger, which say what it waits for.</summary>
public abstract class TriggerSettings
{
    /// <summary>Set when the trigger is created.</summary>
    public TriggerReferences? references;
}

/// <summary>Fires when the target's button is clicked.</summary>
public class UITriggerSettings : TriggerSettings
{
    public UITriggerType type;

    public enum UITriggerType
    {
        CLICK = 0,
    }
}

/// <summary>Fires at a click anywhere.</summary>
public class AnyClickTriggerSettings : TriggerSettings
{
    /// <summary>True if the trigger starts right after a tap. Then it ignores the second tap of a double tap.</summary>
    public bool ignoresDoubleTap;
}

/// <summary>Fires after some seconds of game time.</summary>
public class TimeTriggerSettings : TriggerSettings
{
    public float time;
}

/// <summary>Fires when the target in the world is tapped.</summary>
public class ColliderTriggerSettings : TriggerSettings;

/// <summary>Fires when a given page or popup opens.</summary>
public class PageTriggerSettings : TriggerSettings
{
    public bool isPopup;
    public string pageName = "";
}

/// <summary>Fires when an event of a given class is sent.</summary>
public class GameEventTriggerSettings : TriggerSettings
{
    /// <summary>The full name of the event class. Its parts are separated by "/" or ".".</summary>
    public string typeGameEventName = "";
}

/// <summary>Fires when an item of the auction is tapped.</summary>
public class ItemClickTriggerSettings : TriggerSettings
{
    /// <summary>True to block taps on all other items.</summary>
    public bool onlyClickThisItems = true;
    public ItemTargetType itemTargetType;
    public List<string> itemsConfigIdList = [];

    /// <summary>Returns the ids of the items that fire the trigger, or null for any item.</summary>
    public List<string>? GetClickedItems() => itemTargetType switch
    {
        ItemTargetType.ANY_ITEM => null,
        ItemTargetType.LOCAL_ITEM => itemsConfigIdList,
        _ => [DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetItem(itemTargetType)],
    };
}

/// <summary>Fires when a request to one of these endpoints has completed.</summary>
public class EndPointTriggerSettings : TriggerSettings
{
    public List<EndpointType> endpointType = [];
}
