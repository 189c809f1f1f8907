namespace Vantor.Trigger;

/// <summary>What a trigger waits for. A settings object without a trigger of its own never fires.</summary>
public abstract class TriggerSettings
{
    /// <summary>Filled when the trigger is built.</summary>
    public TriggerReferences? references;
}

/// <summary>A click on the target's button.</summary>
public class UITriggerSettings : TriggerSettings
{
    public UITriggerType type;

    public enum UITriggerType
    {
        CLICK = 0,
    }
}

/// <summary>A click anywhere.</summary>
public class AnyClickTriggerSettings : TriggerSettings
{
    /// <summary>It begins by a tap, whose second half may still come.</summary>
    public bool followsTap;
}

/// <summary>Some seconds of game time.</summary>
public class TimeTriggerSettings : TriggerSettings
{
    public float time;
}

/// <summary>A tap on the target in the world.</summary>
public class ColliderTriggerSettings : TriggerSettings;

/// <summary>A page or popup that opens.</summary>
public class PageTriggerSettings : TriggerSettings
{
    public bool isPopup;
    public string pageName = "";
}

/// <summary>An event on the bus.</summary>
public class GameEventTriggerSettings : TriggerSettings
{
    /// <summary>The event's class with its namespace, parted by "/" or ".".</summary>
    public string typeGameEventName = "";
}

/// <summary>A tap on an item of the auction.</summary>
public class ItemClickTriggerSettings : TriggerSettings
{
    /// <summary>No other item can be tapped meanwhile.</summary>
    public bool onlyClickThisItems = true;
    public ItemTargetType itemTargetType;
    public List<string> itemsConfigIdList = [];

    /// <summary>The items meant; none for any item.</summary>
    public List<string>? GetClickedItems() => itemTargetType switch
    {
        ItemTargetType.ANY_ITEM => null,
        ItemTargetType.LOCAL_ITEM => itemsConfigIdList,
        _ => [Containers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetItem(itemTargetType)],
    };
}

/// <summary>A request to the server that is complete.</summary>
public class EndPointTriggerSettings : TriggerSettings
{
    public List<EndpointType> endpointType = [];
}
