using System.Text.Json.Serialization.Metadata;

namespace Vantor;

/// <summary>Names under which a field was stored before; what lies there is read, and written under the new name.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class FormerlyAttribute(string name) : Attribute
{
    public string Name => name;

    internal static void ReadFormerNames(JsonTypeInfo type)
    {
        foreach (var field in type.Properties.ToArray())
            foreach (var former in field.AttributeProvider?.GetCustomAttributes(typeof(FormerlyAttribute), inherit: false) ?? [])
            {
                // without a way to get it, it is never written
                var property = type.CreateJsonPropertyInfo(field.PropertyType, ((FormerlyAttribute)former).Name);
                (property.Set, property.CustomConverter) = (field.Set, field.CustomConverter);
                type.Properties.Add(property);
            }
    }
}
