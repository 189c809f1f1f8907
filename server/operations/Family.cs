namespace Vantor.Server;

/// <summary>The operations of one family. Each says what is checked, what changes and what is answered; saving, blocks,
/// server time and repeated requests are none of its business.</summary>
public abstract class Family
{
    readonly List<Operation> operations = [];

    public IReadOnlyList<Operation> Operations => operations;

    /// <summary>Comes before every operation of a player, whatever family it belongs to: for what a new day or a new level brings.</summary>
    public virtual void Begin(Player player, DateTime now) { }

    /// <summary>Comes after every operation, when all that happened in it was told.</summary>
    public virtual void End(Player player, DateTime now) { }

    /// <summary>Told of everything that happens to a player, whatever family it belongs to, while the player can still be changed.</summary>
    public virtual void Hear(Player player, Fact fact, DateTime now) { }

    protected void Get(OperationPath operation, Func<Player, DateTime, object> answer) =>
        Add(HTTPVerb.GET, operation, (player, call) => answer(player, call.Now));

    protected void Get<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.GET, operation, (player, call) => answer(player, call.ReadHeaders<TRequest>(), call.Now));

    /// <summary>The same for an operation that must know who calls.</summary>
    protected void Get<TRequest>(OperationPath operation, Func<Player, TRequest, Call, object> answer) where TRequest : class =>
        Add(HTTPVerb.GET, operation, (player, call) => answer(player, call.ReadHeaders<TRequest>(), call));

    protected void Post(OperationPath operation, Func<Player, DateTime, object> answer) =>
        Add(HTTPVerb.POST, operation, (player, call) => answer(player, call.Now));

    protected void Post<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.POST, operation, (player, call) => answer(player, call.ReadBody<TRequest>(), call.Now));

    protected void Put<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.PUT, operation, (player, call) => answer(player, call.ReadBody<TRequest>(), call.Now));

    protected void Delete<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.DELETE, operation, (player, call) => answer(player, call.ReadBody<TRequest>(), call.Now));

    void Add(HTTPVerb verb, OperationPath operation, Func<Player, Call, object> answer) =>
        operations.Add(new Operation(verb, operation.Path, answer));
}
