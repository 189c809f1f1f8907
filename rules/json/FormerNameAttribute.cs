using System.Text.Json.Serialization.Metadata;

namespace Vantor;

/// <summary>Gives an earlier name of a stored field. Data with the earlier name can still be read, and is saved under the new name.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class FormerNameAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>Adds a JSON property for each former name in a record type. Reading such a property sets the field that had this name.</summary>
    internal static void AcceptFormerNames(JsonTypeInfo type)
    {
        foreach (var property in type.Properties.ToArray())
        {
            var attributes = property.AttributeProvider?.GetCustomAttributes(typeof(FormerNameAttribute), inherit: false) ?? [];
            foreach (FormerNameAttribute attribute in attributes)
            {
                // it has no getter, so the former name is only read from JSON and never written
                var formerProperty = type.CreateJsonPropertyInfo(property.PropertyType, attribute.Name);
                formerProperty.Set = property.Set;
                formerProperty.CustomConverter = property.CustomConverter;
                type.Properties.Add(formerProperty);
            }
        }
    }
}
