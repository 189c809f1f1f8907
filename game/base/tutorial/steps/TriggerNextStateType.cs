namespace Vantor.Tutorial;

/// <summary>The events that can end a tutorial step. The first one that occurs ends it.</summary>
[Flags]
public enum TriggerNextStateType
{
    None = 0,

    /// <summary>The step ends by itself.</summary>
    Automatic = 1,
    GameEvent = 2,
    PageEvent = 4,
    OpenPopupEvent = 8,
    Click = 16,
    AuctionItemClick = 32,
    PageLoadEvent = 64,
    WebRequestCompletedEvent = 128,
    SubPageEvent = 256,
}

public enum TutorialStateExecution
{
    Idle = 0,
    Started = 1,
    End = 2,
}
