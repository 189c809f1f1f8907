namespace Vantor.Trigger;

/// <summary>Base class for the settings of a trigger, which say what the trigger waits for.</summary>
public abstract class TriggerSettings
{
    /// <summary>The object that the trigger observes, and the component that runs the trigger's routines. Set when the trigger is created.</summary>
    public TriggerReferences? references;
}

/// <summary>The settings of a trigger that fires when the player clicks a certain button.</summary>
public class UITriggerSettings : TriggerSettings
{
    public UITriggerType type;

    public enum UITriggerType
    {
        CLICK = 0,
    }
}

/// <summary>The settings of a trigger that fires when the player clicks anywhere.</summary>
public class AnyClickTriggerSettings : TriggerSettings
{
    /// <summary>True to ignore the second tap of a double tap. Needed if the trigger starts right after a tap.</summary>
    public bool ignoresDoubleTap;
}

/// <summary>The settings of a trigger that fires after some seconds of game time.</summary>
public class TimeTriggerSettings : TriggerSettings
{
    /// <summary>The time in seconds.</summary>
    public float time;
}

/// <summary>The settings of a trigger that fires when the player taps on a certain object in the 3D world.</summary>
public class ColliderTriggerSettings : TriggerSettings;

/// <summary>The settings of a trigger that fires when a certain page or popup opens.</summary>
public class PageTriggerSettings : TriggerSettings
{
    public bool isPopup;
    public string pageName = "";
}

/// <summary>The settings of a trigger that fires when an event of a certain class is sent.</summary>
public class GameEventTriggerSettings : TriggerSettings
{
    /// <summary>The full name of the event class. Its parts are separated by "/" or ".".</summary>
    public string typeGameEventName = "";
}

/// <summary>The settings of a trigger that fires when the player taps on an item of the auction.</summary>
public class ItemClickTriggerSettings : TriggerSettings
{
    /// <summary>True to let the player tap only those auction items for which this trigger waits.</summary>
    public bool onlyClickThisItems = true;
    public ItemTargetType itemTargetType;
    public List<string> itemsConfigIdList = [];

    /// <summary>Returns the ids of the items that fire the trigger, or null for any item.</summary>
    public List<string>? GetClickedItems() => itemTargetType switch
    {
        ItemTargetType.ANY_ITEM => null,
        ItemTargetType.LOCAL_ITEM => itemsConfigIdList,
        _ => [GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType)],
    };
}

/// <summary>The settings of a trigger that fires when a server request to any endpoint in <see cref="endpointType"/> has completed.</summary>
public class EndPointTriggerSettings : TriggerSettings
{
    public List<EndpointType> endpointType = [];
}
