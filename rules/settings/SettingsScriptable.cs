namespace Vantor.SettingsData;

/// <summary>Base of the settings containers: each hands out one record.</summary>
public abstract class SettingsScriptable<T> : BaseScriptableObject, ISettingsScriptable where T : BaseData, new()
{
    T? editorData, data;

    protected SettingsScriptable() { }

    /// <summary>For kinds of which there are many.</summary>
    protected SettingsScriptable(string id) : base(id) => editorData = new T { id = id };

    /// <summary>Stored with the game; serves until the server has sent another.</summary>
    public T EditorData
    {
        get => editorData ??= ReadStored();
        set => editorData = value;
    }

    public T Data
    {
        get => data ??= Prepared(EditorData);
        set => data = value;
    }

    public virtual void Initialize(BaseData? data = null) => Data = Prepared((T?)data ?? EditorData);

    protected virtual T ReadStored() => new();

    /// <summary>Links and tables that a record needs before it serves.</summary>
    protected virtual void Prepare(T record) { }

    T Prepared(T record)
    {
        Prepare(record);
        return record;
    }
}
