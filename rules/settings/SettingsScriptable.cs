namespace Vantor.SettingsData;

/// <summary>Base of the settings containers: each hands out one record.</summary>
public abstract class SettingsScriptable<T> : BaseScriptableObject, ISettingsScriptable where T : BaseData, new()
{
    T? data;

    protected SettingsScriptable() { }

    /// <summary>For kinds of which there are many.</summary>
    protected SettingsScriptable(string id) : base(id) => EditorData.id = id;

    /// <summary>Stored with the game; serves until the server has sent another.</summary>
    public T EditorData = new();

    public T Data
    {
        get => data ??= EditorData;
        set => data = value;
    }

    public virtual void Initialize(BaseData? data = null) => Data = (T?)data ?? EditorData;
}
