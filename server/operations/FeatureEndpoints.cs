namespace Vantor.Server;

/// <summary>Base class for a feature's request handlers. A handler checks a request, changes the player's records and returns the answer. Saving, repeated
/// requests, the server time and the changed records in the answer are handled elsewhere.</summary>
public abstract class FeatureEndpoints
{
    readonly List<Operation> operations = [];

    public IReadOnlyList<Operation> Operations => operations;

    /// <summary>Called before every operation of a player, also those of other features, for example to start a new day.</summary>
    public virtual void BeforeOperation(Player player, DateTime now) { }

    /// <summary>Called after every operation of a player, also those of other features, when all its events have been handled.</summary>
    public virtual void AfterOperation(Player player, DateTime now) { }

    /// <summary>Called for every event that an operation reports, also by other features. The player can still be changed.</summary>
    public virtual void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now) { }

    protected void Get(OperationPath operation, Func<Player, DateTime, object> answer) =>
        Add(HTTPVerb.GET, operation, (player, call) => answer(player, call.Now));

    protected void Get<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.GET, operation, (player, call) => answer(player, call.ReadHeaders<TRequest>(), call.Now));

    /// <summary>Registers a GET handler that needs the whole request, for example to know whether it is from the staff.</summary>
    protected void Get<TRequest>(OperationPath operation, Func<Player, TRequest, RequestContext, object> answer) where TRequest : class =>
        Add(HTTPVerb.GET, operation, (player, call) => answer(player, call.ReadHeaders<TRequest>(), call));

    protected void Post(OperationPath operation, Func<Player, DateTime, object> answer) =>
        Add(HTTPVerb.POST, operation, (player, call) => answer(player, call.Now));

    protected void Post<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.POST, operation, (player, call) => answer(player, call.ReadBody<TRequest>(), call.Now));

    protected void Put<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.PUT, operation, (player, call) => answer(player, call.ReadBody<TRequest>(), call.Now));

    protected void Delete<TRequest>(OperationPath operation, Func<Player, TRequest, DateTime, object> answer) where TRequest : class =>
        Add(HTTPVerb.DELETE, operation, (player, call) => answer(player, call.ReadBody<TRequest>(), call.Now));

    void Add(HTTPVerb verb, OperationPath operation, Func<Player, RequestContext, object> answer) =>
        operations.Add(new Operation(verb, operation.Path, answer));
}
