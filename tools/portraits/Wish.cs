/// <summary>One picture to draw: MODEL[:STATE][@FRAME[=SIZE]], saved as MODEL-STATE-FRAME.</summary>
sealed record Wish(string Model, string State, string Frame, int Size)
{
    /// <summary>Begins the states that are only seen in the game's rooms.</summary>
    const string Act = "act_";

    public string FileName => string.Join('-', new[] { Model, State, Frame }.Where(static part => part.Length > 0));

    /// <summary>"lamp", "lamp:broken", "lamp*", "lamp*:neutral,*@icon,half=640": with a star come all models that begin so, and all states.</summary>
    public static IEnumerable<Wish> Read(string word, ModelLibrary library, int size)
    {
        var (rest, frames) = word.Split('@') is [var before, var behind] ? (before, behind.Split(',')) : (word, [""]);
        var (name, states) = rest.Split(':') is [var first, var second] ? (first, second.Split(',')) : (rest, [""]);
        string[] models = name.EndsWith('*') ? [.. library.Names.Where(one => one.StartsWith(name[..^1], StringComparison.Ordinal)).Order()] : [name];
        return from state in states
               from model in models
               from one in state == "*" ? library.Get(model).States.Where(static one => !one.StartsWith(Act, StringComparison.Ordinal)) : [state]
               from frame in frames
               let parts = frame.Split('=')
               select new Wish(model, one, parts[0], parts.Length > 1 ? int.Parse(parts[1]) : size);
    }

    public Picture Draw(ModelLibrary library, Look look, string skin, float? turn, float? tilt)
    {
        var model = library.Get(Model);
        var isUsual = look == Look.Normal && turn is null && tilt is null;
        return model.FindPoint(Frame.Length > 0 ? Frame : "icon") is { } frame && isUsual
            ? Portrait.DrawFrame(model, frame, Size, State, Lighting.Faces)
            : Portrait.Draw(model, Size, look, skin, State, turn, tilt);
    }
}
