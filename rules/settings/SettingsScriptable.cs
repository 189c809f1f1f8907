namespace Vantor.SettingsData;

/// <summary>Base class for containers with one settings record.</summary>
public abstract class SettingsScriptable<T> : BaseScriptableObject, ISettingsScriptable where T : BaseData, new()
{
    T? editorData, data;

    protected SettingsScriptable() { }

    /// <summary>For classes with many containers, each of which has its own id.</summary>
    protected SettingsScriptable(string id) : base(id) => editorData = new T { id = id };

    /// <summary>The record that is stored with the game. It is used until the server has sent another one.</summary>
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

    /// <summary>Prepares a record for its use, for example by creating references or tables.</summary>
    protected virtual void Prepare(T record) { }

    T Prepared(T record)
    {
        Prepare(record);
        return record;
    }
}
