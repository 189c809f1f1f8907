namespace Vantor.UI;

/// <summary>Lets the player choose skins, and tells what he looks at. Nothing opens it yet.</summary>
public class SkinsMenu : Component
{
    public CallbackList OnOpen { get; } = new();
    public CallbackList OnClose { get; } = new();

    /// <summary>Told the place and the skin; without an id it wears its basic look.</summary>
    public CallbackList<(SkinType Type, SkinSubType Place, string SkinId)> OnPreview { get; } = new();
    public CallbackList<(SkinType Type, SkinSubType Place)> OnTabChanged { get; } = new();

    public SkinType SkinType { get; private set; } = SkinType.NONE;

    /// <summary>Tells places of one kind apart, such as "room2".</summary>
    public string ExtraPlacementInfo { get; private set; } = "";

    public Task Initialize(SkinType skinType, bool checkTutorial, string extraPlacementInfo)
    {
        SkinType = skinType;
        ExtraPlacementInfo = extraPlacementInfo;
        return Task.CompletedTask;
    }

    public Task Open()
    {
        OnOpen.Invoke();
        return Task.CompletedTask;
    }

    public void Close() => OnClose.Invoke();
}
